import { useTranslations } from "use-intl";
import type { CaisseCart } from "../cart/cart";
import type { OfflineSaleVerdict } from "./offlineSaleCheck";

/** Why nothing can be sold without the network, with the product that stands in the way. */
export function useBlockText() {
  const t = useTranslations("erp.caisse.offline.blocks");
  return ({ block, productId }: Extract<OfflineSaleVerdict, { ok: false }>, { lines }: CaisseCart): string => {
    const name = lines.find((line) => line.productId === productId)?.name;
    return name ? `${t(block)} (${name})` : t(block);
  };
}
