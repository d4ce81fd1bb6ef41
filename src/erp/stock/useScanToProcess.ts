import { useTranslations } from "use-intl";
import type { StockOperationLine } from "@/contract/stock";
import { useQuantity } from "@/erp/framework";
import { useLatest } from "@/erp/framework/useLatest";
import { useScanner } from "@/ui/scanner/useScanner";
import { toast } from "@/ui/toast";
import { countOne, type ProcessingDraft } from "./processing";

/** Each code read counts one product more on its line. */
export function useScanToProcess(
  lines: StockOperationLine[],
  draft: ProcessingDraft,
  change: (quantities: ProcessingDraft) => void,
) {
  const t = useTranslations("erp.stock.process");
  const number = useQuantity();
  const { scan } = useScanner();

  // The lines may be read again while the camera is open.
  const count = useLatest((code: string) => {
    const counted = countOne(lines, draft, code);
    if (counted === "tracked") return toast.show({ message: t("scanTracked"), tone: "danger" });
    if (!counted) return toast.show({ message: t("scanNotHere", { code }), tone: "danger" });
    const { line, done } = counted;
    const { moveId, product, demand, decimals } = line;
    change({ [moveId]: done });
    const said = { product, done: number(done, decimals), demand: number(demand, decimals) };
    toast.show(
      done > demand
        ? { message: t("scanOver", said), tone: "neutral" }
        : { message: t("scanAdded", said), tone: "success" },
    );
  });
  return async (): Promise<void> => {
    const result = await scan({ title: t("scanTitle"), hint: t("scanHint") });
    const code = result?.code.trim();
    if (code) count(code);
  };
}
