import type { InvoiceDetail } from "@/contract/facturation";
import type { OutboxItem } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import { enqueueOfflinePayment, followConfirmedPayments, lessQueued, offlinePaymentRefusal } from "./offlinePayments";

const mockEnqueue = jest.fn();
let mockConfirm: (item: OutboxItem) => void;
jest.mock("@/offline/outbox/phoneOutbox", () => ({
  enqueue: (item: unknown) => mockEnqueue(item),
  onConfirmed: (_kind: string, told: typeof mockConfirm) => {
    mockConfirm = told;
  },
}));

afterAll(() => queryClient.clear()); // its timers would keep the run alive

const path = "/erp/kivu/facturation/invoices/7";
const anInvoice = (over: Partial<InvoiceDetail> = {}, residual = 100) =>
  ({
    id: 7,
    side: "customer",
    kind: "invoice",
    status: "open",
    residual: { amount: residual, currency: "USD", amountCdf: residual * 2800 },
    payments: [],
    ...over,
  }) as InvoiceDetail;
const aPayment = (amount: unknown, at = path, residualSeen = 100) =>
  ({
    id: `p${amount}`,
    kind: "invoice_payment",
    path: `${at}/offline-payments`,
    body: { amount, residualSeen },
  }) as OutboxItem;
const booked = (...amounts: number[]) =>
  ({ payments: amounts.map((amount) => ({ amount: { amount } })) }) as Partial<InvoiceDetail>;

test.each<[string, unknown[], unknown[], number]>([
  ["one that waits", [60], [], 40],
  ["one that waits and one that failed", [60], [30.1], 9.9],
  ["more than is due", [60, 60], [], 0],
  ["an amount that can't be read", ["?"], [], 100],
])("what is left to pay, less %s", (_, waiting, failed, left) => {
  const elsewhere = aPayment(50, "/erp/kivu/facturation/invoices/70");
  const outbox = {
    items: [...waiting.map((each) => aPayment(each)), elsewhere],
    failed: failed.map((f) => aPayment(f)),
  };
  const { residual } = lessQueued(anInvoice(), outbox, path, 2800);
  expect(residual).toEqual({ amount: left, currency: "USD", amountCdf: left * 2800 });
});

test.each([
  ["neither", 100, [], 50],
  ["an equal one long before", 100, [20], 50],
  ["the first", 70, [30], 50],
  ["both", 50, [30, 20], 50],
  ["only the second", 80, [20], 50],
  ["a colleague's 40", 60, [40], 10],
  ["a colleague's 40 and the first", 30, [40, 30], 10],
  ["a colleague's 40 and both", 10, [40, 30, 20], 10],
])(
  "of 100, 30 and then 20 were paid here; where the space has booked %s, the rest is right",
  (_, read, listed, left) => {
    const items = [aPayment(30), aPayment(20, path, 70)];
    expect(lessQueued(anInvoice(booked(...listed), read), { items, failed: [] }, path).residual.amount).toBe(left);
  },
);

test.each<[Partial<InvoiceDetail>, number, number, string | undefined]>([
  [{}, 100, 100, undefined],
  [{}, 100, 100.01, "amount"],
  [{}, 100, 0, "amount"],
  [{}, 100, Number.NaN, "amount"],
  [{}, 0, 10, "nothing_due"],
  [{ side: "vendor" }, 100, 10, "not_customer"],
  [{ kind: "refund" }, 100, 10, "not_customer"],
  [{ status: "draft" }, 100, 10, "not_posted"],
  [{ status: "reversed" }, 100, 10, "not_posted"],
])("%o with %d left refuses a payment of %d: %s", (over, left, amount, reason) => {
  expect(offlinePaymentRefusal(anInvoice(over, left), amount)).toBe(reason);
});

test("a payment is kept under its sheet's key, dated today in the space", async () => {
  jest.useFakeTimers({ now: new Date("2026-03-01T23:30:00Z") }); // already the 2nd in Kinshasa
  const place = { path, space: "kivu" };
  await enqueueOfflinePayment(place, anInvoice(), { journalId: 3, amount: 60, memo: "  " }, "Paiement", "key");
  expect(mockEnqueue).toHaveBeenCalledWith({
    id: "key",
    request: {
      method: "POST",
      path: `${path}/offline-payments`,
      body: {
        journalId: 3,
        amount: 60,
        date: "2026-03-02",
        clientKey: "key",
        capturedAt: "2026-03-01T23:30:00.000Z",
        currency: "USD",
        residualSeen: 100,
      },
    },
    label: "Paiement",
    invalidate: [
      ["erp", "kivu", "facturation"],
      ["erp", "kivu", "offline-review", "invoice_payment"],
      ["erp", "kivu", "accueil", "home"],
    ],
    kind: "invoice_payment",
  });
  await expect(enqueueOfflinePayment(place, anInvoice(), { journalId: 3, amount: 101 }, "", "k")).rejects.toThrow();
  expect(mockEnqueue).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

test("a confirmed payment lowers the kept invoice, which stays as old as it was", () => {
  const key = ["erp", "kivu", "facturation", "detail", 7];
  queryClient.setQueryData(key, anInvoice(), { updatedAt: 1000 });
  followConfirmedPayments();
  mockConfirm(aPayment(60));
  expect(queryClient.getQueryData(key)).toMatchObject({ residual: { amount: 40, amountCdf: 112_000 } });
  expect(queryClient.getQueryState(key)?.dataUpdatedAt).toBe(1000);

  queryClient.setQueryData(key, anInvoice(booked(60), 40)); // read before the payment's own answer came
  mockConfirm(aPayment(60));
  expect(queryClient.getQueryData(key)).toMatchObject({ residual: { amount: 40 } });
});
