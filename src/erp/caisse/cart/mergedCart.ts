import { round } from "@/core/round";
import { type CaisseCart, type CaisseCartLine, type CartPrint, linePrint } from "./cart";

type LinePrint = ReturnType<typeof linePrint>;
const kindOf = ([productId, , ...rest]: LinePrint) => JSON.stringify([productId, ...rest]);
const productOf = (kind: string): number => JSON.parse(kind)[0];
const kindOfLine = (line: CaisseCartLine) => kindOf(linePrint(line));

/** How many more the one has than the other, or fewer, by the kind of line. */
function difference(lines: LinePrint[], others: LinePrint[]): Map<string, number> {
  const found = new Map<string, number>();
  const count = (line: LinePrint, qty: number) =>
    found.set(kindOf(line), round((found.get(kindOf(line)) ?? 0) + qty, 3));
  for (const line of lines) count(line, line[1]);
  for (const line of others) count(line, -line[1]);
  return found;
}

/**
 * What was taken off or changed here, and there too, would come back as a line of its own: the other's change stays, and
 * this phone adds so much less of the article.
 */
function withoutRepeats(added: Map<string, number>, theirs: LinePrint[]): Map<string, number> {
  const there = difference(theirs, []);
  const left = new Map(added);
  for (const [kind, qty] of added) {
    let gone = -qty - (there.get(kind) ?? 0);
    for (const [other, more] of left) {
      if (gone <= 0 || more <= 0 || productOf(other) !== productOf(kind)) continue;
      left.set(other, round(more - Math.min(more, gone), 3));
      gone -= more;
    }
  }
  return left;
}

const sizeOf = (change: Map<string, number>) => [...change.values()].reduce((sum, qty) => sum + Math.abs(qty), 0);

/** Of dishes that were newer than the phone's catalogue the draft tells by now which prices were typed in: they were so before. */
function withLearntPrices(own: CaisseCart, draft: CaisseCart): CaisseCart {
  const isLearnt = ({ productId, priceSet }: CaisseCartLine) => priceSet && own.unlisted?.includes(productId);
  const typed = new Map(draft.lines.filter(isLearnt).map(({ productId, price }) => [productId, price]));
  if (!typed.size) return own;
  const inPrint = (print?: string) => {
    if (!print) return undefined;
    const [order, table, partner, guests, lines] = JSON.parse(print) as CartPrint;
    const priced = lines.map(([id, qty, discount, note, price]) => [id, qty, discount, note, price ?? typed.get(id)]);
    return JSON.stringify([order, table, partner, guests, priced]);
  };
  const lines = own.lines.map((line) => {
    const price = line.priceSet ? undefined : typed.get(line.productId);
    return price === undefined ? line : { ...line, price, priceSet: true };
  });
  return { ...own, lines, kept: inPrint(own.kept), sent: inPrint(own.sent) };
}

/** What the draft was when this phone changed it last: as it sent it, if that seems to have arrived, else as it took it up. */
function startOf({ kept, sent }: CaisseCart, draft: CaisseCart): CartPrint {
  const prints = [kept ?? draft.kept!, ...(sent ? [sent] : [])].map((print) => JSON.parse(print) as CartPrint);
  const distance = ([, , , , lines]: CartPrint) => sizeOf(difference(draft.lines.map(linePrint), lines));
  return prints.reduce((best, print) => (distance(print) < distance(best) ? print : best));
}

function quantities(lines: LinePrint[]): Map<number, number> {
  const found = new Map<number, number>();
  for (const [product, qty] of lines) found.set(product, round((found.get(product) ?? 0) + qty, 3));
  return found;
}

/**
 * What was put to an order here, in vain: others have closed it. A dish whose note alone was changed is in it already, and
 * so is what was sent without an answer, if the closed order holds all of that.
 */
export function addedSince({ lines, kept, sent }: CaisseCart, closed: CaisseCart): CaisseCartLine[] {
  const inPrint = (print: string) => quantities((JSON.parse(print) as CartPrint)[4]);
  const charged = quantities(closed.lines.map(linePrint));
  const last = sent ? inPrint(sent) : undefined;
  const hasArrived = last && [...last].every(([product, qty]) => (charged.get(product) ?? 0) >= qty);
  const known = hasArrived ? last : kept ? inPrint(kept) : charged;
  const more = quantities(lines.map(linePrint));
  for (const [product, qty] of known) more.set(product, round((more.get(product) ?? 0) - qty, 3));
  const latestFirst = [...lines].reverse().flatMap((line) => {
    const qty = Math.min(line.qty, more.get(line.productId)!);
    more.set(line.productId, round(more.get(line.productId)! - qty, 3));
    return qty > 0 ? [{ ...line, qty }] : [];
  });
  return latestFirst.reverse();
}

/**
 * The draft as others have left it, with what this phone has changed since: one more or one less of an article is one more
 * or one less of theirs. A line keeps its key: its sheet may be open.
 */
export function mergedCart(before: CaisseCart, draft: CaisseCart): CaisseCart {
  const own = withLearntPrices(before, draft);
  const [, , partner, guests, start] = startOf(own, draft);
  const added = withoutRepeats(difference(own.lines.map(linePrint), start), draft.lines.map(linePrint));
  const keys = new Map(own.lines.map((line) => [kindOfLine(line), line.key]));
  const theirs = draft.lines.flatMap((line) => {
    const kind = kindOfLine(line);
    const key = keys.get(kind) ?? line.key;
    keys.delete(kind);
    const more = added.get(kind);
    if (!more) return [{ ...line, key }];
    const qty = round(line.qty + more, 3);
    added.set(kind, Math.min(0, qty)); // what is still to be taken off goes to the next such line
    return qty > 0 ? [{ ...line, key, qty }] : [];
  });
  const ours = own.lines.flatMap((line) => {
    const qty = added.get(kindOfLine(line)) ?? 0;
    added.delete(kindOfLine(line));
    return qty > 0 ? [{ ...line, qty }] : [];
  });
  return {
    ...draft,
    lines: [...theirs, ...ours],
    partner: (own.partner?.id ?? null) === partner ? draft.partner : own.partner,
    customerCount: own.customerCount === guests ? draft.customerCount : own.customerCount,
    ...(own.isShare && { isShare: own.isShare }),
  };
}

/** What the draft has and the cart no longer. With another note or price it is the same dish. */
export function missingIn(cart: CaisseCart, draft: CaisseCart): CaisseCartLine[] {
  const missing = difference(draft.lines.map(linePrint), cart.lines.map(linePrint));
  for (const kind of missing.keys())
    for (const other of missing.keys()) {
      const same = Math.min(missing.get(kind)!, -missing.get(other)!);
      if (same <= 0 || productOf(other) !== productOf(kind)) continue;
      missing.set(kind, round(missing.get(kind)! - same, 3));
      missing.set(other, round(missing.get(other)! + same, 3));
    }
  return draft.lines.flatMap((line) => {
    const left = missing.get(kindOfLine(line)) ?? 0;
    const qty = Math.min(line.qty, left);
    missing.set(kindOfLine(line), round(left - qty, 3));
    return qty > 0 ? [{ ...line, qty }] : [];
  });
}

/** The draft with what was added and changed here, and nothing taken off. `back`: what had been. */
export function wholeCart(own: CaisseCart, draft: CaisseCart): { cart: CaisseCart; back: CaisseCartLine[] } {
  const { isShare, ...now } = mergedCart(own, draft);
  const back = missingIn(now, draft);
  return { cart: mergedCart({ ...now, lines: [...back, ...now.lines] }, draft), back };
}
