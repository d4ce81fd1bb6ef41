import { useTranslations } from "use-intl";
import type { CaisseLookupResult, CaisseProduct } from "@/contract/caisse";
import { ApiError } from "@/core/apiError";
import { isOnline } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { useScanner } from "@/ui/scanner/useScanner";
import { toast } from "@/ui/toast";
import { saleInHand } from "../cart/carts";
import { success } from "../haptics";
import { lookupCode, putInCatalog, searchProducts } from "../requests";
import { tellTill } from "../tellTill";
import { useCaisseError } from "../useCaisseError";
import { productByCode } from "./findProducts";
import { type Offer, offerOf } from "./useOffer";
import type { Till } from "./useTill";

export type Found = Exclude<CaisseLookupResult, { status: "in_catalog" }>;

/** From a scanned code to a line of the cart. `onOther`: what the space knows of a code that isn't sold here. */
export function useScanToCart(till: Till, offer: (offer: Offer) => boolean, onOther: (found: Found) => void) {
  const t = useTranslations("erp.caisse");
  const errorText = useCaisseError();
  const { scan } = useScanner();
  const { space, configId, cartKey, catalog, config } = till;

  /** On a slow line the next customer may stand there by now. */
  const add = (product: CaisseProduct, isInHand: () => boolean) => {
    if (!isInHand()) return void tellTill(t("sale.addedLate", { name: product.name }));
    if (!offer(offerOf(product))) return;
    success();
    tellTill(t("sale.added", { name: product.name }), "success");
  };

  /** A register with very many products holds only some of them on the phone. */
  async function searched(code: string): Promise<CaisseProduct | undefined> {
    // It also finds what only holds the code in its name.
    return productByCode(await searchProducts(space, configId, code).catch(() => []), code);
  }

  async function lookUp(code: string, isInHand: () => boolean): Promise<void> {
    const waiting = toast.open({ message: t("sale.lookupLoading", { code }), duration: 30_000 });
    await lookupCode(space, configId, code)
      .finally(() => toast.dismiss(waiting))
      .then((found) => {
        if (found.status === "in_catalog") {
          putInCatalog(queryClient, space, configId, found.product);
          add(found.product, isInHand);
        } else if (isInHand()) onOther(found);
        else tellTill(t("sale.notFound", { code }));
      })
      .catch((failure) => {
        const isLost = failure instanceof ApiError && (failure.code === "odoo_error" || failure.status >= 500);
        tellTill(isLost ? t("sale.notFound", { code }) : errorText(failure));
      });
  }

  return async function scanProduct(): Promise<void> {
    const code = (await scan({ title: t("sale.scan") }))?.code.trim();
    if (!code) return;
    const isInHand = saleInHand(cartKey);
    const known = productByCode(catalog?.products ?? [], code);
    const product = known ?? (catalog?.truncated && isOnline() ? await searched(code) : undefined);
    if (product) return add(product, isInHand);
    if (isOnline()) return lookUp(code, isInHand);
    const hint = config?.canManageProducts ? ` ${t("lookup.offline")}` : "";
    tellTill(t("sale.notFound", { code }) + hint);
  };
}
