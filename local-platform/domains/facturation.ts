// What can be asked of a space's invoicing besides its invoices.
import {
  INVOICE_FILTERS,
  type InvoiceCounts,
  invoiceCountsQuerySchema,
  invoicePaymentListQuerySchema,
  type PaymentJournal,
  type PaymentTerm,
} from "../../src/contract/facturation";
import { day } from "../clock";
import type { Domain } from "../domain";
import { matching, pageOf } from "../lists";
import { CURRENCIES } from "../money";
import { get } from "../routes";
import { invoicePdf } from "./invoicePdf";
import { invoice } from "./invoiceRecords";
import { sampleInvoices } from "./invoiceSamples";
import { invoiceList, invoices, ofSide, pay, standing, terms, toCollect } from "./invoices";
import { offlinePayments } from "./offlinePayments";
import { paymentItem, paymentList } from "./paymentList";
import { closings, openBooks, paymentJournals, payments } from "./payments";

export const facturationDomain: Domain = {
  slug: "facturation",
  app: "facturation",
  records: [invoice],
  links: [
    {
      from: "contacts",
      key: "invoices",
      to: invoice,
      rows: (id, space) => invoices(space).where(({ partnerId }) => partnerId === id),
    },
    {
      from: invoice.path,
      key: "refunds",
      to: invoice,
      rows: (id, space) => invoices(space).where(({ reversedId }) => reversedId === id),
    },
    {
      from: invoice.path,
      key: "reversed",
      to: invoice,
      rows: (id, space) => invoices(space).where((one) => one.id === invoices(space).get(id).reversedId),
    },
  ],
  routes: [
    get("facturation/invoices/counts", invoiceCountsQuerySchema, ({ q, side }, { space }) => {
      const rows = ofSide(space, side);
      const counts = INVOICE_FILTERS.map((filter) => [filter, matching(rows, { q, filter }, invoiceList).length]);
      return Object.fromEntries(counts) as InvoiceCounts;
    }),
    get("facturation/payments", invoicePaymentListQuerySchema, (query, { space }) =>
      pageOf(
        payments(space).where(({ direction }) => direction === "in"),
        query,
        paymentList(space),
        paymentItem(space),
      ),
    ),
    get("facturation/payment-journals", null, (_, { space }) =>
      paymentJournals(space).map(({ id, name, type }) => ({ id, name, type }) as PaymentJournal),
    ),
    get("facturation/payment-terms", null, (_, { space }) =>
      terms(space)
        .all()
        .map(({ id, name }): PaymentTerm => ({ id, name })),
    ),
  ],
  offline: { invoice_payment: offlinePayments },
  lookups: {
    currency: { rows: () => CURRENCIES, option: ({ code }: (typeof CURRENCIES)[number]) => ({ label: code }) },
    "payment-term": { rows: (space) => terms(space).all(), option: ({ name }: PaymentTerm) => ({ label: name }) },
  },
  reports: { "account.report_invoice_with_payments": invoicePdf },
  preload: { invoices: { rows: toCollect, key: ({ dueDate }: { dueDate: string | null }) => dueDate ?? "9999" } },
  acts: {
    "pay-invoice"({ id, amount }: { id: number; amount?: number }, space) {
      const row = invoices(space).get(id);
      const till = paymentJournals(space).find(({ type, currency }) => type === "cash" && currency === row.currency)!;
      pay(space, row, { journalId: till.id, date: day(), amount: amount ?? standing(space, row).residual });
    },
    "lock-books": ({ until }: { until: string }, space) =>
      void closings(space).change(closings(space).get(1), { lockedUntil: until }),
  },
  setup(space) {
    openBooks(space);
    for (const [name, days] of [
      ["Comptant", 0],
      ["15 jours", 15],
      ["30 jours", 30],
    ] as const)
      terms(space).add({ name, days });
  },
  sample: sampleInvoices,
};
