import CopyPlus from "lucide-react-native/icons/copy-plus";
import PackageX from "lucide-react-native/icons/package-x";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { SlipSection } from "@/ui/slip/Slip";
import type { SheetState } from "./useSheet";

type BackorderSheetProps = {
  sheet: SheetState;
  title: string;
  message: string;
  missing: { key: string | number; label: string; value: string }[];
  busy?: string; // the choice on its way, or another write of the record: verbs.running
  onChoose(choice: "create" | "none"): void;
};

/** Less was done than asked: is the rest to follow? */
export function BackorderSheet({ sheet, title, message, missing, busy, onChoose }: BackorderSheetProps) {
  const t = useTranslations("erp.stock.backorder");
  return (
    <Sheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={title}
      description={message}
      dismissible={!busy}
      footer={
        <>
          <Button
            label={t("create")}
            icon={CopyPlus}
            loading={busy === "create"}
            disabled={!!busy}
            onPress={() => onChoose("create")}
          />
          <Button
            label={t("none")}
            icon={PackageX}
            variant="neutral"
            loading={busy === "none"}
            disabled={!!busy}
            onPress={() => onChoose("none")}
          />
        </>
      }
    >
      {missing.length > 0 && (
        <SlipSection title={t("missing")}>
          {missing.map(({ key, label, value }) => (
            <LeaderRow key={key} label={label} value={value} />
          ))}
        </SlipSection>
      )}
    </Sheet>
  );
}
