import { type CaisseCart, type CaisseCartLine, cartFingerprint, EMPTY_CART } from "./cart";
import { addedSince, mergedCart, wholeCart } from "./mergedCart";

type Line = [product: number, qty: number, note?: string];
let lastKey = 0;
const aCart = (...lines: Line[]): CaisseCart => ({
  ...EMPTY_CART,
  orderId: 42,
  lines: lines.map(([productId, qty, note]) => ({ key: `l${++lastKey}`, productId, name: "", price: 2, qty, note })),
});
const kept = (cart: CaisseCart) => ({ ...cart, kept: cartFingerprint(cart) });
const [tea, beer, fish] = [1, 2, 3];

test.each<[string, taken: Line[], own: Line[], theirs: Line[], merged: Line[]]>([
  ["theirs alone", [[tea, 2]], [[tea, 2]], [[tea, 5]], [[tea, 5]]],
  [
    "ours beside theirs",
    [[tea, 2]],
    [
      [tea, 2],
      [beer, 1],
    ],
    [
      [tea, 2],
      [fish, 1],
    ],
    [
      [tea, 2],
      [fish, 1],
      [beer, 1],
    ],
  ],
  ["the same article from both", [[tea, 2]], [[tea, 3]], [[tea, 3]], [[tea, 4]]],
  ["one less here, two more there", [[tea, 2]], [[tea, 1]], [[tea, 4]], [[tea, 3]]],
  [
    "taken off by both",
    [
      [tea, 2],
      [beer, 1],
    ],
    [[beer, 1]],
    [[beer, 2]],
    [[beer, 2]],
  ],
  [
    "taken off here, from two lines there",
    [[tea, 3]],
    [],
    [
      [tea, 1],
      [tea, 3],
    ],
    [[tea, 1]],
  ],
  [
    "a note for the kitchen",
    [[tea, 2]],
    [[tea, 2, "sans sucre"]],
    [[tea, 3]],
    [
      [tea, 1],
      [tea, 2, "sans sucre"],
    ],
  ],
  ["the same note from both", [[tea, 2]], [[tea, 2, "sans sucre"]], [[tea, 2, "sans sucre"]], [[tea, 2, "sans sucre"]]],
  [
    "a note from each",
    [[tea, 2]],
    [[tea, 3, "sans sucre"]],
    [[tea, 2, "chaud"]],
    [
      [tea, 2, "chaud"],
      [tea, 1, "sans sucre"],
    ],
  ],
  ["a note here, taken off there", [[tea, 2]], [[tea, 2, "sans sucre"]], [], []],
  ["taken off here, a note there", [[tea, 2]], [], [[tea, 2, "chaud"]], [[tea, 2, "chaud"]]],
  ["parts of a kilo", [[tea, 0.1]], [[tea, 0.3]], [[tea, 0.2]], [[tea, 0.4]]],
])("an order that two people change: %s", (_name, taken, own, theirs, merged) => {
  const cart = mergedCart({ ...aCart(...own), kept: kept(aCart(...taken)).kept }, kept(aCart(...theirs)));
  expect(cart.lines.map(({ productId, qty, note }) => [productId, qty, ...(note ? [note] : [])])).toEqual(merged);
  expect(cart.kept).toBe(kept(aCart(...theirs)).kept);
});

test("its customer and guests are those that were changed, and a line keeps its key", () => {
  const taken = kept(aCart([tea, 1], [beer, 1]));
  const ana = { id: 7, name: "Ana" };
  const own = { ...taken, partner: ana };
  const merged = mergedCart(own, kept({ ...aCart([beer, 2], [tea, 1]), customerCount: 4 }));
  expect(merged).toMatchObject({ partner: ana, customerCount: 4 });
  expect(merged.lines.map(({ key }) => key)).toEqual([own.lines[1]!.key, own.lines[0]!.key]);
});

test.each<[string, own: Line[], merged: Line[]]>([
  ["none", [[fish, 3]], [[fish, 3]]],
  ["one off", [[fish, 2]], [[fish, 2]]],
  ["all off", [], []],
  ["one more", [[fish, 4]], [[fish, 4]]],
  ["a note", [[fish, 3, "grillé"]], [[fish, 3, "grillé"]]],
])("the phone learns that a dish's price was typed in, after a change here: %s", (_name, own, merged) => {
  const taken = { ...aCart(...own), kept: kept(aCart([fish, 3])).kept, unlisted: [fish] };
  const now = aCart([fish, 3]);
  const cart = mergedCart(taken, kept({ ...now, lines: [{ ...now.lines[0]!, price: 15, priceSet: true }] }));
  expect(cart.lines.map(({ productId, qty, note }) => [productId, qty, ...(note ? [note] : [])])).toEqual(merged);
  expect(cart.lines.every(({ price, priceSet }) => price === 15 && priceSet)).toBe(true);
});

test.each<[string, theirs: Line[], merged: Line[]]>([
  ["arrived", [[tea, 3]], [[tea, 3]]],
  [
    "arrived, and a colleague went on",
    [
      [tea, 3],
      [fish, 1],
    ],
    [
      [tea, 3],
      [fish, 1],
    ],
  ],
  [
    "never arrived, and a colleague went on",
    [
      [tea, 2],
      [fish, 1],
    ],
    [
      [tea, 3],
      [fish, 1],
    ],
  ],
])("an order sent without an answer, one tea more: it %s", (_name, theirs, merged) => {
  const own = { ...aCart([tea, 3]), kept: kept(aCart([tea, 2])).kept };
  const cart = mergedCart({ ...own, sent: cartFingerprint(own) }, kept(aCart(...theirs)));
  expect(cart.lines.map(({ productId, qty }) => [productId, qty])).toEqual(merged);
});

test.each<[string, own: Line[], closed: Line[], lacks: Line[]]>([
  [
    "one more, and another dish",
    [
      [tea, 3],
      [beer, 1],
    ],
    [[tea, 2]],
    [
      [tea, 1],
      [beer, 1],
    ],
  ],
  [
    "one more with a note",
    [
      [tea, 2],
      [tea, 1, "chaud"],
    ],
    [[tea, 2]],
    [[tea, 1, "chaud"]],
  ],
  [
    "all of it, though a colleague had put some of the same to it",
    [
      [tea, 2],
      [beer, 1],
      [fish, 1],
    ],
    [
      [tea, 2],
      [beer, 1],
    ],
    [
      [beer, 1],
      [fish, 1],
    ],
  ],
  ["nothing: a note, one less", [[tea, 1, "chaud"]], [[tea, 2]], []],
  ["nothing: what was sent without an answer had arrived", [[tea, 4]], [[tea, 4]], []],
])("of what was put to it here, an order that was charged elsewhere lacks %s", (_name, own, closed, lacks) => {
  const cart = aCart(...own);
  const tried = { ...cart, kept: kept(aCart([tea, 2])).kept, sent: cartFingerprint(cart) };
  const lines = addedSince(tried, kept(aCart(...closed)));
  expect(lines.map(({ productId, qty, note }) => [productId, qty, ...(note ? [note] : [])])).toEqual(lacks);
});

test.each<[string, taken: Line[], own: Line[], theirs: Line[], whole: Line[], back: Line[]]>([
  ["of one kind", [[tea, 3]], [[tea, 1]], [[tea, 3]], [[tea, 3]], [[tea, 2]]],
  [
    "beside what was added",
    [[tea, 3]],
    [[fish, 1]],
    [[tea, 3]],
    [
      [tea, 3],
      [fish, 1],
    ],
    [[tea, 3]],
  ],
  [
    "beside another note",
    [[tea, 3]],
    [[tea, 1, "chaud"]],
    [[tea, 3]],
    [
      [tea, 2],
      [tea, 1, "chaud"],
    ],
    [[tea, 2]],
  ],
  [
    "with its own note",
    [
      [tea, 1, "froid"],
      [tea, 1, "chaud"],
    ],
    [[tea, 1, "chaud"]],
    [
      [tea, 1, "froid"],
      [tea, 1, "chaud"],
    ],
    [
      [tea, 1, "froid"],
      [tea, 1, "chaud"],
    ],
    [[tea, 1, "froid"]],
  ],
  [
    "to what a colleague has added",
    [[tea, 3]],
    [[tea, 1]],
    [
      [tea, 5],
      [beer, 1],
    ],
    [
      [tea, 5],
      [beer, 1],
    ],
    [[tea, 2]],
  ],
])("what was taken off for a guest who didn't pay alone comes back: %s", (_name, taken, own, theirs, whole, back) => {
  const share = { ...aCart(...own), kept: kept(aCart(...taken)).kept, isShare: true as const };
  const result = wholeCart(share, kept(aCart(...theirs)));
  const dishes = (lines: CaisseCartLine[]) =>
    lines.map(({ productId, qty, note }) => [productId, qty, ...(note ? [note] : [])]);
  expect([dishes(result.cart.lines), dishes(result.back)]).toEqual([whole, back]);
  expect(result.cart.isShare).toBeUndefined();
});
