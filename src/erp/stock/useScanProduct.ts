import { useState } from "react";
import { useTranslations } from "use-intl";
import { isNetworkError } from "@/core/apiError";
import { useErrorText } from "@/core/errorText";
import { openRecord } from "@/erp/framework";
import { isOnline } from "@/offline/connectivity";
import { useScanner } from "@/ui/scanner/useScanner";
import { toast } from "@/ui/toast";
import { findCachedProduct, lookupProduct } from "./productLookup";

/** Scans a code and opens its product. `create`: offered for a code that no product has. */
export function useScanProduct(space: string, create?: (code: string) => void) {
  const t = useTranslations("erp.stock.scan");
  const errorText = useErrorText();
  const { scan } = useScanner();
  const [busy, setBusy] = useState(false);

  const tell = (failure: unknown): undefined => {
    toast.show({ message: errorText(failure), tone: "danger", about: "scan" });
  };
  async function scanProduct(): Promise<void> {
    const result = await scan({ title: t("title"), hint: t("hint") });
    const code = result?.code.trim();
    if (!code) return;
    setBusy(true);
    const product = await productOf(space, code).catch(tell);
    setBusy(false);
    if (product) {
      toast.clear("scan");
      return openRecord(space, "product", product.id);
    }
    if (product === null)
      toast.show({
        message: t("unknown", { code }),
        tone: "danger",
        about: "scan",
        action: create && { label: t("createWithCode"), onPress: () => create(code) },
      });
  }
  return { busy, scanProduct };
}

async function productOf(space: string, code: string) {
  if (!isOnline()) return findCachedProduct(space, code);
  try {
    return await lookupProduct(space, code);
  } catch (failure) {
    if (isNetworkError(failure)) return findCachedProduct(space, code);
    throw failure;
  }
}
