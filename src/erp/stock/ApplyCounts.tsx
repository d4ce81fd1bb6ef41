import ClipboardCheck from "lucide-react-native/icons/clipboard-check";
import { useTranslations } from "use-intl";
import type { Named } from "@/contract/fields";
import type { CountLine } from "@/contract/stock";
import { ActionBar, type SheetState, useQuantity } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { SlipSection } from "@/ui/slip/Slip";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useStockOverview } from "./data";
import { useApplyCounts } from "./useCounts";

export type Moved = Pick<CountLine, "quantId" | "product" | "counted" | "onHand" | "decimals">;
type Of = { space: string; location: Named; outdated: SheetState<Moved[]> & { open(moved: Moved[]): void } };

/** Only a manager makes the counts the stock; the others see that they wait for one. */
export function ApplyCounts({ count, ...of }: Of & { count: number }) {
  const t = useTranslations("erp.stock.inventory");
  const canApply = useStockOverview(of.space).data?.inventory.canApply;
  const { run, isApplying } = useApplying(of);
  return (
    <>
      {!canApply && (
        <T variant="caption" color={colors.mutedForeground} style={{ textAlign: "center" }}>
          {t("managerApplies", { count })}
        </T>
      )}
      <ActionBar
        actions={[
          {
            key: "apply",
            label: t("apply", { count }),
            icon: ClipboardCheck,
            tone: "primary",
            network: "required",
            loading: isApplying,
            hidden: !canApply,
            confirm: {
              title: t("applyTitle", { count }),
              message: t("applyMessage", { location: of.location.name }),
              confirmLabel: t("applyConfirm"),
            },
            onPress: () => run(),
          },
        ]}
      />
    </>
  );
}

/** Applies them, and asks where something moved meanwhile. */
function useApplying({ space, location, outdated }: Of) {
  const { apply, isApplying } = useApplyCounts(space, location.id);
  const run = async (kept?: Moved[]) => {
    const answer = await apply(kept?.map(({ quantId }) => quantId));
    if (answer.outdated) outdated.open(answer.outdated);
    else if (answer.isDone) outdated.onClose();
  };
  return { run, isApplying };
}

/**
 * Goods came or went since they were counted: which quantity is right, only the person knows. It lies outside the bar,
 * which goes as soon as no count is left.
 */
export function OutdatedSheet(of: Of) {
  const { outdated: sheet } = of;
  const { run, isApplying: busy } = useApplying(of);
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
          <Button label={t("keepCounted")} icon={ClipboardCheck} loading={busy} onPress={() => run(sheet.subject)} />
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
