import Paperclip from "lucide-react-native/icons/paperclip";
import { ActivityIndicator } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { ChatterAttachment } from "@/contract/chatter";
import { useSheet } from "@/erp/framework/space";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { colors } from "@/ui/theme";
import { AttachSheet } from "./AttachSheet";
import { ChatterRows, ChatterSection, type SectionProps } from "./ChatterSection";
import type { ChatterPlace } from "./data";
import { fileIcon, useAttachment } from "./useAttachment";
import { useUpload } from "./useUpload";

export function AttachmentsSection({ place, page, pending }: SectionProps) {
  const t = useTranslations("app.form.chatter");
  const sheet = useSheet();
  const { upload, isSending } = useUpload(place);
  const action = { label: t("attach"), icon: Paperclip, loading: isSending, onPress: () => sheet.open() };
  const { canPost, attachments, attachmentCount } = page;
  return (
    <ChatterSection title={dots(t("attachments"), attachmentCount || "")} action={canPost && action}>
      <ChatterRows none={t("emptyAttachments")}>
        {pending.files.map(({ key, name, type }) => (
          <ListRow key={key} icon={fileIcon(type)} title={name} titleLines={2} subtitle={t("pending")} />
        ))}
        {attachments.map((file) => (
          <AttachmentItem key={file.id} place={place} file={file} />
        ))}
      </ChatterRows>
      <AttachSheet sheet={sheet} onPick={upload} />
    </ChatterSection>
  );
}

function AttachmentItem({ place, file }: { place: ChatterPlace; file: ChatterAttachment }) {
  const { open, busy } = useAttachment(place, file);
  const size = useFileSize();
  const { name, mimeType } = file;
  return (
    <ListRow
      icon={mimeType === "application/pdf" || mimeType.startsWith("image/") ? fileIcon(mimeType) : Paperclip}
      title={name}
      titleLines={2}
      subtitle={size(file.size)}
      trailing={busy && <ActivityIndicator color={colors.primary} />}
      disabled={busy}
      onPress={open}
    />
  );
}

/** "340 ko", "1,5 Mo". */
function useFileSize() {
  const t = useTranslations("app.form.chatter");
  const format = useFormatter();
  return (bytes: number): string => {
    const kilobytes = bytes / 1024;
    if (kilobytes < 1000) return t("sizeKb", { size: format.number(Math.max(1, Math.round(kilobytes))) });
    return t("sizeMb", { size: format.number(kilobytes / 1024, { maximumFractionDigits: 1 }) });
  };
}
