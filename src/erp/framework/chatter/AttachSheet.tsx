import FileText from "lucide-react-native/icons/file-text";
import { useTranslations } from "use-intl";
import { ERROR_CODES } from "@/contract/errors";
import { ERP_MAX_UPLOAD_MB } from "@/contract/fields";
import type { WriteFile } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { pickDocument } from "@/core/device/documentPicker";
import type { SheetState } from "@/erp/framework/space";
import { ChoiceSheet } from "@/ui/ChoiceSheet";

type AttachSheetProps = { sheet: SheetState; onFile(pick: () => Promise<WriteFile | null>): void };

const PDF = "application/pdf";

export function AttachSheet({ sheet, onFile }: AttachSheetProps) {
  const t = useTranslations("app.form.chatter");
  return (
    <ChoiceSheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={t("attach")}
      rows={[{ key: "pdf", title: t("attachFile"), icon: FileText, onPress: () => onFile(pickPdf) }]}
    />
  );
}

export async function pickPdf(): Promise<WriteFile | null> {
  const picked = await pickDocument(PDF);
  if (!picked) return null;
  const { uri, name, type, size } = picked;
  if (size > ERP_MAX_UPLOAD_MB * 1024 * 1024) throw new ApiError(413, ERROR_CODES.fileTooLarge);
  return { uri, name: name || "document.pdf", type: type || PDF };
}
