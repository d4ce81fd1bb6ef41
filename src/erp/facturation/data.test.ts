import type { InvoiceDetail, InvoiceState, PaymentJournal } from "@/contract/facturation";
import type { AppRights } from "@/contract/fields";
import { statusKey } from "./data";
import { journalAmount } from "./journalAmount";
import { permissionsOf } from "./useInvoiceActions";
import { journalChoice } from "./usePaymentJournals";

test.each<[InvoiceState, string]>([
  [{ status: "overdue", overdueDays: 1 }, "overdueDays"],
  [{ status: "overdue", overdueDays: 0 }, "overdue"],
  [{ status: "overdue", kind: "refund", overdueDays: 3 }, "overdueDays"],
  [{ status: "partial", side: "customer", kind: "refund" }, "refundOpen"],
  [{ status: "partial", side: "vendor", kind: "refund" }, "vendorRefundOpen"],
  [{ status: "open", side: "vendor", kind: "invoice" }, "vendorOpen"],
  [{ status: "partial", side: "vendor", kind: "invoice" }, "partial"],
  [{ status: "open" }, "open"],
])("the words for %o: %s", (invoice, key) => expect(statusKey(invoice)).toBe(key));

const all = { create: true, write: true, post: true, pay: true, offlinePay: true, accounting: true } as AppRights;
const residual = { amount: 100, currency: "USD" };
test.each<[string, Partial<InvoiceDetail>, Partial<AppRights>, boolean, string]>([
  ["an open invoice", {}, {}, false, "write pay payOffline refund"],
  ["a change waits to be sent", {}, {}, true, ""],
  ["all is paid here", { residual: { ...residual, amount: 0 } }, {}, false, "write payOffline refund"],
  ["a draft", { status: "draft" }, {}, false, "write payOffline"],
  ["a vendor's bill", { side: "vendor" }, {}, false, "write pay refund"],
  ["a credit note", { kind: "refund" }, {}, false, "write"],
  ["a cashier", {}, { post: false, offlinePay: false }, false, "pay"],
  ["who may not collect", {}, { pay: false, offlinePay: false }, false, "write refund"],
])("what one may do: %s", (_, over, rights, isPending, expected) => {
  const invoice = { side: "customer", kind: "invoice", status: "open", residual, ...over } as InvoiceDetail;
  const { isFree, ...may } = permissionsOf(invoice, { ...all, ...rights }, isPending);
  const names = Object.entries(may).flatMap(([name, isAllowed]) => (isAllowed ? [name] : []));
  expect(names.join(" ")).toBe(expected);
});

const journal = (id: number, type: PaymentJournal["type"]) => ({ id, type, name: `J${id}` });
test.each<[string, PaymentJournal[] | undefined, PaymentJournal | undefined, boolean, string, number | undefined]>([
  ["the first cash box", [journal(1, "bank"), journal(2, "cash"), journal(3, "cash")], undefined, true, "list", 2],
  ["without one the first", [journal(1, "bank"), journal(3, "bank")], journal(2, "cash"), true, "list", 1],
  ["none of an empty list", [], journal(2, "cash"), true, "list", undefined],
  ["the last one used", undefined, journal(2, "cash"), false, "kept", 2],
  ["not known yet", undefined, undefined, true, "loading", undefined],
  ["not known here", undefined, undefined, false, "unknown", undefined],
])("where a payment goes: %s", (_, list, last, online, status, id) => {
  const choice = journalChoice(list, last, online);
  expect([choice.status, choice.fallback?.id]).toEqual([status, id]);
});

const dollars = (amount: number) => ({ amount, currency: "USD" });
const francs = (amount: number) => ({ amount, currency: "CDF" });
test.each([
  ["balance and what is to reconcile", { balance: dollars(1000), pending: dollars(250) }, dollars(1250)],
  ["two currencies are not added", { balance: dollars(1000), pending: francs(250_000) }, dollars(1000)],
  ["a balance of nothing", { balance: dollars(0) }, dollars(0)],
  ["open documents", { balance: null, open: { count: 2, amount: dollars(40) } }, dollars(40)],
  ["nothing known", {}, undefined],
])("what a journal stands at: %s", (_, journal, amount) => {
  expect(journalAmount({ id: 1, name: "", code: "", type: "bank", ...journal })).toEqual(amount);
});
