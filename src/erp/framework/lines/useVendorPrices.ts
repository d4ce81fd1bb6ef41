import type { LookupOption } from "@/contract/fields";
import type { FormFields } from "@/erp/framework/form/useFields";
import { useLatest } from "@/erp/framework/useLatest";
import type { EditorLine, LineProduct } from "./lineValues";
import { type Buying, linesIn, purchaseProducts } from "./purchaseProducts";

/** Its price is the offer of the vendor whom it was chosen from. A line that the space has keeps its own. */
const isOffered = ({ id, kind, priceSet, priceTyped }: EditorLine) =>
  !id && kind === "product" && !priceSet && !priceTyped;

/**
 * Once a document names another vendor, what its lines cost is read again. Where that fails they stay as they are: a
 * purchase leaves its prices to the space, a bill is saved with what it shows.
 */
export function useVendorPrices(
  space: string,
  form: Pick<FormFields<{ lines: EditorLine[] }>, "values" | "set" | "dirty" | "submitting">,
  { vendor, currency, cdfRate }: Buying,
) {
  const { lines } = form.values;
  const isSent = form.submitting || !form.dirty; // a price put in now would pass for a change that isn't saved
  const put = useLatest((asked: number | undefined, products: LineProduct[]) => {
    if (asked !== vendor || isSent) return;
    const offers = new Map(products.map(({ id, offer }) => [id, offer]));
    const offered = lines.map((line) =>
      isOffered(line) ? { ...line, offer: offers.get(line.productId!) ?? line.offer } : line,
    );
    form.set("lines", linesIn(currency, offered, cdfRate));
  });
  return async (chosen: LookupOption | null): Promise<void> => {
    const { search } = purchaseProducts(space, { vendor: chosen?.id, currency, cdfRate });
    const names = [...new Set(lines.filter(isOffered).map(({ label }) => label))];
    const found = await Promise.all(names.map((name) => search!(name).catch(() => [])));
    if (names.length) put(chosen?.id, found.flat());
  };
}
