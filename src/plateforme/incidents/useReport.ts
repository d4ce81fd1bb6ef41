import { router, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { AppSlug } from "@/contract/catalogue";
import { type IncidentDetail, type IncidentImpact, reportIncidentSchema } from "@/contract/incidents";
import { useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import type { WriteResult } from "@/offline/outbox/writes";
import { useAsker } from "@/offline/useAsker";
import { tellIfAway, useErrorMessage } from "@/plateforme/errors";
import { PLATFORM_KEYS } from "@/plateforme/reads";
import { toast } from "@/ui/toast";
import type { Attachment } from "./useUploads";

type Values = {
  title: string;
  app: AppSlug | null;
  impact: IncidentImpact;
  body: string;
  attachments: Attachment[];
};
type Sent = Omit<Values, "attachments"> & { spaceId: string; attachments: string[] };
const BLANK: Values = { title: "", app: null, impact: "degraded", body: "", attachments: [] };

/** What is typed, checked and sent. Without the network it waits on the phone. */
export function useReport(reveal: (fields: string[]) => void) {
  const { espace } = useLocalSearchParams<{ espace?: string }>();
  const t = useTranslations("incidents.report");
  const own = useTranslations("erp.plateforme.incidents");
  const done = useTranslations("errors")("idempotency_write_done");
  const errorMessage = useErrorMessage();
  const [values, setValues] = useState(BLANK);
  const [errors, setErrors] = useState<Record<string, string>>({});
  const [failure, setFailure] = useState<string>();
  const asker = useAsker();
  const { mutateAsync, isPending, isSuccess } = useOfflineMutation<Sent, IncidentDetail>({
    path: ({ spaceId }: Sent) => `/spaces/${spaceId}/incidents`,
    body: ({ spaceId: _, ...incident }: Sent) => incident,
    label: ({ title }: Sent) => own("queuedLabel", { title }),
    invalidate: [PLATFORM_KEYS.incidents],
  });

  const set = <Name extends keyof Values>(name: Name, value: Values[Name]) => {
    setValues((now) => ({ ...now, [name]: value }));
    setErrors((now) => ({ ...now, [name]: "" }));
  };

  const send = async (spaceId: string, { attachments, ...given }: Values) => {
    setFailure(undefined);
    const body = { ...given, attachments: attachments.map(({ id }) => id) };
    const { data, error } = reportIncidentSchema.safeParse(body);
    if (error) {
      const codes = error.issues.map(({ path, message }) => [String(path[0]), message]);
      setErrors(Object.fromEntries(codes));
      return reveal(codes.map(([field]) => field!));
    }
    const asked = asker();
    const finish = (result: WriteResult<IncidentDetail>) => {
      if (asked.isOver()) return;
      if (result.status === "sent") {
        const { id, reference } = result.data;
        toast.show({ message: t("sent", { reference }), tone: "success" });
        asked.whenInFront(() => router.replace(`/incidents/${id}`));
      } else {
        toast.show(result.status === "saved" ? { message: done, tone: "success" } : { message: own("queuedToast") });
        const params = espace ? { espace: spaceId } : {}; // a list of one space: of the one that it is about
        asked.whenInFront(() => router.dismissTo({ pathname: "/incidents", params }));
      }
    };
    const refuse = (thrown: unknown) => {
      const message = errorMessage(thrown);
      setFailure(message);
      tellIfAway(asked, message);
    };
    await mutateAsync({ ...data, spaceId }).then(finish, refuse);
  };
  const isTyped = !isPending && !isSuccess && !!(values.title + values.body).trim();
  return { values, set, errors, failure, isSending: isPending, isTyped, send };
}
