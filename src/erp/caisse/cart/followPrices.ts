import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaissePreview } from "@/contract/caisse";
import { queryClient } from "@/offline/queryClient";
import { totalsOf } from "./cartAmounts";
import { listPricesOf } from "./cartOfOrder";
import { cart, getCart } from "./carts";

const SAME = 0.005;

/** The space charges its prices of now. Where the phone's come to something else, they are read again, and the cart takes them. */
export async function followPrices(
  space: string,
  configId: number,
  cartKey: string,
  { total }: CaissePreview,
): Promise<void> {
  const queryKey = caisseKeys.catalog(space, configId);
  const held = () => queryClient.getQueryData<CaisseCatalog>(queryKey);
  const expected = totalsOf(getCart(cartKey).lines, held());
  if (!expected || Math.abs(expected.total - total.amount) < SAME) return;
  await queryClient.refetchQueries({ queryKey }, { cancelRefetch: false });
  const catalog = held();
  if (catalog) cart.reprice(cartKey, listPricesOf(catalog).prices);
}
