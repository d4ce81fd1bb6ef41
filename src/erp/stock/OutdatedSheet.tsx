import ClipboardCheck from "lucide-react-native/icons/clipboard-check";
import { useTranslations } from "use-intl";
import type { CountLine } from "@/contract/stock";
import { type SheetState, useQuantity } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { SlipSection } from "@/ui/slip/Slip";

type Moved = Pick<CountLine, "quantId" | "product" | "counted" | "onHand" | "decimals">;
type OutdatedSheetProps = { sheet: SheetState<Moved[]>; busy: boolean; onKeep: () => void };

/** Goods came or went since they were counted: which quantity is right, only the person knows. */
export function OutdatedSheet({ sheet, busy, onKeep }: OutdatedSheetProps) {
  const t = useTranslations("erp.stock.inventory");
  const quantity = useQuantity();
  return (
    <Sheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      dismissible={!busy}
      title={t("outdatedTitle")}
      description={t("outdatedMessage")}
      footer={
        <>
          <Button label={t("keepCounted")} icon={ClipboardCheck} loading={busy} onPress={onKeep} />
          <Button label={t("recount")} variant="neutral" disabled={busy} onPress={sheet.onClose} />
        </>
      }
    >
      <SlipSection>
        {sheet.subject?.map(({ quantId, product, counted, onHand, decimals }) => (
          <LeaderRow
            key={quantId}
            label={product}
            value={`${quantity(counted ?? 0, decimals)} / ${quantity(onHand, decimals)}`}
            detail={t("outdatedLine")}
          />
        ))}
      </SlipSection>
    </Sheet>
  );
}
