import { useTranslations } from "use-intl";
import type { Named } from "@/contract/fields";
import type { CountLine } from "@/contract/stock";
import { isNetworkError } from "@/core/apiError";
import { useErrorText } from "@/core/errorText";
import { isOnline } from "@/offline/connectivity";
import { useScanner } from "@/ui/scanner/useScanner";
import { toast } from "@/ui/toast";
import { findCachedProduct, hasCode, lookupLine, lookupProduct, type ProductMatch } from "./productLookup";
import type { CountTarget } from "./useCounts";

const ofProduct = ({ id, name, ...match }: ProductMatch, location: Named): CountTarget => ({
  ...match,
  productId: id,
  product: name,
  quantId: null,
  locationId: location.id,
  location: location.name,
  counted: null,
});

/** Scans a product to count it in a location, even if none was ever there. */
export function useScanToCount(space: string, location: Named | undefined, lines: CountLine[]) {
  const t = useTranslations("erp.stock.inventory");
  const errorText = useErrorText();
  const { scan } = useScanner();

  const onPhone = (code: string, place: Named) => {
    const match = findCachedProduct(space, code, place.id);
    return match ? ofProduct(match, place) : t("scanOffline", { code });
  };
  const inSpace = async (code: string, place: Named) => {
    const line = await lookupLine(space, place.id, code);
    if (line) return line;
    const product = await lookupProduct(space, code);
    return product ? ofProduct({ ...product, onHand: 0 }, place) : t("scanUnknown", { code });
  };

  const search = async (code: string, place: Named) => (isOnline() ? inSpace(code, place) : onPhone(code, place));

  return async (open: (target: CountTarget) => void): Promise<void> => {
    if (!location) return;
    const result = await scan({ title: t("scanTitle"), hint: t("scanHint") });
    const code = result?.code.trim();
    if (!code) return;
    const shown = lines.find((line) => hasCode(line, code));
    const found: CountTarget | string =
      shown ??
      (await search(code, location).catch((failure) =>
        isNetworkError(failure) ? onPhone(code, location) : errorText(failure),
      ));
    if (typeof found === "string") return toast.show({ message: found, tone: "danger", about: "scan" });
    toast.clear("scan");
    open(found);
  };
}
