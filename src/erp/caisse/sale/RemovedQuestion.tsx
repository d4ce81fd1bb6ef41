import { useTranslations } from "use-intl";
import type { SheetState } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { Unhurried } from "../Unhurried";

const READING = 1000; // milliseconds

type RemovedQuestionProps = { sheet: SheetState<number>; currency: string; onKeep(): void };

/**
 * A table is about to be kept without dishes that were taken off before a look at the payment: for one guest's share, or for
 * good? Whoever keeps one table taps the next one, so nothing beside the answers closes it, and what deletes is heard late.
 */
export function RemovedQuestion({ sheet, currency, onKeep }: RemovedQuestionProps) {
  const t = useTranslations("erp.caisse.payment");
  const { format } = useMoneyFormat();
  return (
    <Sheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={t("removedTitle")}
      scroll={false}
      dismissible={false}
      footer={
        <>
          <Button label={t("removedBack")} onPress={sheet.onClose} />
          <Unhurried pause={READING}>
            <Button label={t("removedConfirm")} variant="ghostDanger" size="md" onPress={onKeep} />
          </Unhurried>
        </>
      }
    >
      <T color={colors.inkSoft}>{t("removedBody", { total: format(sheet.subject ?? 0, currency) })}</T>
    </Sheet>
  );
}
