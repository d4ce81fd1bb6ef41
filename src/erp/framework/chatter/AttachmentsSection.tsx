import Paperclip from "lucide-react-native/icons/paperclip";
import { useFormatter, useTranslations } from "use-intl";
import { useSheet } from "@/erp/framework/useSheet";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { AttachSheet } from "./AttachSheet";
import { ChatterRows, ChatterSection, type SectionProps } from "./ChatterSection";
import { FileRow, fileIcon } from "./FileRow";
import { useUpload } from "./useUpload";

const iconOf = (type: string) => (/^image\/|^application\/pdf$/.test(type) ? fileIcon(type) : Paperclip);

export function AttachmentsSection({ place, page, pending }: SectionProps) {
  const t = useTranslations("app.form.chatter");
  const unread = useTranslations("app.form.unread");
  const size = useFileSize();
  const sheet = useSheet();
  const { upload, isSending } = useUpload(place);
  const action = { label: t("attach"), icon: Paperclip, loading: isSending, onPress: () => sheet.open() };
  const { canPost, attachments, attachmentCount } = page;
  return (
    <ChatterSection title={dots(t("attachments"), attachmentCount || "")} action={canPost && action}>
      <ChatterRows none={t("emptyAttachments")}>
        {pending.files.map(({ key, name, type, phase }) => (
          <ListRow key={key} icon={fileIcon(type)} title={name} titleLines={2} subtitle={unread(phase)} />
        ))}
        {attachments.map((file) => (
          <FileRow key={file.id} place={place} file={file} icon={iconOf(file.mimeType)} subtitle={size(file.size)} />
        ))}
      </ChatterRows>
      <AttachSheet sheet={sheet} onPick={upload} />
    </ChatterSection>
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
