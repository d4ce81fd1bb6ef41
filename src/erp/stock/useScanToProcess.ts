import { useTranslations } from "use-intl";
import type { StockOperationLine } from "@/contract/stock";
import { useQuantity } from "@/erp/framework";
import { useLatest } from "@/erp/framework/useLatest";
import { useScanner } from "@/ui/scanner/useScanner";
import { type ToastTone, toast } from "@/ui/toast";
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
    const tell = (message: string, tone: ToastTone) => toast.show({ message, tone, about: "scan" });
    if (counted === "tracked") return tell(t("scanTracked"), "danger");
    if (!counted) return tell(t("scanNotHere", { code }), "danger");
    const { line, done } = counted;
    const { moveId, product, demand, decimals } = line;
    change({ [moveId]: done });
    const said = { product, done: number(done, decimals), demand: number(demand, decimals) };
    if (done > demand) tell(t("scanOver", said), "neutral");
    else tell(t("scanAdded", said), "success");
  });
  return async (): Promise<void> => {
    const result = await scan({ title: t("scanTitle"), hint: t("scanHint") });
    const code = result?.code.trim();
    if (code) count(code);
  };
}
