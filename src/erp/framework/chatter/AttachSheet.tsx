import Camera from "lucide-react-native/icons/camera";
import FileText from "lucide-react-native/icons/file-text";
import Images from "lucide-react-native/icons/images";
import { useTranslations } from "use-intl";
import type { WriteFile } from "@/core/api";
import { pickPhoto } from "@/core/device/pickPhoto";
import type { SheetState } from "@/erp/framework/useSheet";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { pickPdf } from "./pickPdf";

type Pick = () => Promise<WriteFile | null>;
type AttachSheetProps = { sheet: SheetState; onPick(pick: Pick): void };

const CLOSING = 300; // milliseconds: a picker that opens over a sheet on its way out may not show
const afterClosing = (pick: Pick) => () => new Promise((done) => setTimeout(done, CLOSING)).then(pick);

/** Where a file for the record comes from. */
export function AttachSheet({ sheet, onPick }: AttachSheetProps) {
  const t = useTranslations("app.form.chatter");
  const row = (key: string, title: string, icon: typeof Camera, pick: Pick) => ({
    key,
    title,
    icon,
    onPress: () => onPick(afterClosing(pick)),
  });
  return (
    <ChoiceSheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={t("attach")}
      rows={[
        row("camera", t("attachPhoto"), Camera, () => pickPhoto({ source: "camera" })),
        row("library", t("attachLibrary"), Images, () => pickPhoto({ source: "library" })),
        row("pdf", t("attachFile"), FileText, pickPdf),
      ]}
    />
  );
}
