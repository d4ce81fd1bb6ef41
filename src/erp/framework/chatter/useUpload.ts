import { useTranslations } from "use-intl";
import { ERP_CHATTER_KINDS } from "@/contract/chatter";
import type { WriteFile } from "@/core/api";
import { useErrorText } from "@/core/errorText";
import { chatterKey } from "@/erp/framework/record/records";
import { useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import { toast } from "@/ui/toast";
import type { ChatterPlace } from "./data";

/** Attaches what `pick` gives, if anything. Every failure on the way is told. */
export function useUpload({ space, kind, id }: ChatterPlace) {
  const t = useTranslations("app.form.chatter");
  const errorText = useErrorText();
  const { mutateAsync, isPending } = useOfflineMutation<WriteFile>({
    path: `/erp/${space}/attachments`,
    body: { resModel: ERP_CHATTER_KINDS[kind], resId: id },
    files: ({ uri, name, type }) => [{ uri, name, type, field: "file" }],
    label: ({ name }) => `${t("attachments")} · ${name}`,
    invalidate: [chatterKey(space, kind, id)],
  });
  const upload = async (pick: () => Promise<WriteFile | null>): Promise<void> => {
    const sending = pick().then((file) => file && mutateAsync(file));
    await sending.catch((failure) => toast.show({ message: errorText(failure), tone: "danger" }));
  };
  return { upload, isSending: isPending };
}
