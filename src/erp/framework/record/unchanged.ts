import type { DocumentLine, Money } from "@/contract/fields";
import { ApiError } from "@/core/apiError";
import { readNow } from "./readNow";
import type { Place } from "./records";

/** What a person decides by: for whom it is, the amount, and what each line says (its detail names the unit) and costs. */
type Paper = {
  partner?: { id: number | null };
  total: Money;
  lines: (Pick<DocumentLine, "label" | "detail" | "subtotal"> & { quantity?: number })[];
};

/** Other members may differ without any change: the rate in francs, or the state once the write was applied. */
const contentOf = ({ partner, total, lines }: Paper): string =>
  JSON.stringify([
    partner?.id,
    total.amount,
    total.currency,
    lines.map(({ label, quantity, detail, subtotal }) => [label, quantity, detail, subtotal.amount]),
  ]);

/** For a verb's `check`: reads the record again, which then shows. Fails when it no longer is what the person saw. */
export async function unchanged<T>(record: Place<T>, paperOf: (record: T) => Paper): Promise<void> {
  const seen = record.data && contentOf(paperOf(record.data));
  const now = await readNow(record);
  if (seen !== contentOf(paperOf(now))) throw new ApiError(409, "erp_record_changed");
}
