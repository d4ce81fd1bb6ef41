import type { CaissePaymentMethod, CaissePreview } from "@/contract/caisse";
import type { PaymentLine } from "../cart/cart";
import { firstLines, isCashAlone, paymentOf, quickAmounts, withAmount, withMethod } from "./paymentLines";

const CASH = 1;
const CARD = 2;
const ACCOUNT = 3;
const methods: CaissePaymentMethod[] = [
  { id: CARD, name: "Carte", kind: "card", isCash: false },
  { id: CASH, name: "Espèces", kind: "cash", isCash: true },
  { id: ACCOUNT, name: "Compte client", kind: "pay_later", isCash: false },
];
const money = (amount: number) => ({ amount, currency: "USD" });
const due = (cash: number, other = cash): CaissePreview => ({
  total: money(other),
  dueCash: money(cash),
  dueOther: money(other),
});
const line = (methodId: number, amount: number | null = null): PaymentLine => ({ methodId, amount });

test.each([
  [12.5, "USD", [12.5, 15, 20, 50]],
  [7, "USD", [7, 10, 20, 50]],
  [0.4, "USD", [0.4, 5, 10, 20]],
  [100, "USD", [100]],
  [15_000, "CDF", [15_000, 20_000]],
  [15_230, "CDF", [15_230, 15_500, 16_000, 20_000]],
])("quick amounts for %d %s", (amount, currency, amounts) => {
  expect(quickAmounts(amount, currency)).toEqual(amounts);
});

test("one method takes all; the cash rounding counts only where cash takes part", () => {
  const lines = firstLines(methods);
  expect(lines).toEqual([line(CASH)]);
  expect(paymentOf(lines, methods, due(10, 9.98))).toMatchObject({ due: 10, amounts: [10], remaining: 0, change: 0 });
  const byCard = withMethod(lines, paymentOf(lines, methods, due(10, 9.98)), CARD);
  expect(byCard).toEqual([line(CARD)]);
  expect(paymentOf(byCard, methods, due(10, 9.98))).toMatchObject({ due: 9.98, amounts: [9.98], remaining: 0 });
});

test("only cash can be taken without the network: nothing else that was chosen passes for it", () => {
  const sold = [undefined, [line(CASH, 50)], [line(CARD)], [line(CARD, 5), line(CASH)]];
  expect(sold.map((chosen) => isCashAlone(methods, chosen))).toEqual([true, true, false, false]);
});

test("a split: the first amount is typed, the next method takes the rest", () => {
  const open = firstLines(methods);
  const typed = withAmount(open, paymentOf(open, methods, due(100)), CASH, 60);
  const before = paymentOf(typed, methods, due(100));
  expect(before).toMatchObject({ remaining: 40, paid: 60 });
  const split = withMethod(typed, before, CARD);
  expect(split).toEqual([line(CASH, 60), line(CARD)]);
  expect(paymentOf(split, methods, due(100))).toMatchObject({ remaining: 0, amounts: [60, 40], dues: [60, 40] });
});

test("cash for the rest is rounded as the register rounds cash: there is no cent to give back", () => {
  const byCard = [line(CARD, 10)];
  const split = withMethod(byCard, paymentOf(byCard, methods, due(15.3, 15.31)), CASH);
  expect(paymentOf(split, methods, due(15.3, 15.31))).toMatchObject({ amounts: [10, 5.3], remaining: 0, change: 0 });
});

test("cash left at nothing isn't sent: the card must cover the amount without the cash rounding", () => {
  const lines = [line(CASH, 0), line(CARD, 9.95)];
  expect(paymentOf(lines, methods, due(9.95, 9.98))).toMatchObject({ due: 9.98, remaining: 0.03 });
  expect(withMethod([line(CASH, 0)], paymentOf([line(CASH, 0)], methods, due(9.95, 9.98)), CARD)).toEqual([line(CARD)]);
  expect(paymentOf([line(CASH, 0)], methods, due(9.95, 9.98))).toMatchObject({ due: 9.95, remaining: 9.95 });
  const byThird = [line(CASH, 0), line(CARD, 5), line(ACCOUNT)];
  expect(paymentOf(byThird, methods, due(9.95, 9.98))).toMatchObject({ due: 9.98, amounts: [0, 5, 4.98] });
});

test.each([
  ["too much by card", [line(CARD, 120)], { change: 20, isChangeShort: true }],
  ["change out of the cash received", [line(CASH, 50), line(CARD, 60)], { change: 10, isChangeShort: false }],
  ["an emptied field is nothing, not the rest", [line(CASH, 0)], { remaining: 100, amounts: [0] }],
  ["on the customer's account", [line(ACCOUNT)], { remaining: 0, isOnAccount: true }],
])("%s", (_name, lines, expected) => {
  expect(paymentOf(lines, methods, due(100))).toMatchObject(expected);
});
