// Four months of a pharmacy: 400 invoices in every state, and payments that were taken without a network.
import type { InvoiceOfflineReason } from "../../src/contract/facturation";
import { day, daysBetween, now } from "../clock";
import { type GivenLine, mergedLines } from "../lines";
import { by } from "../lists";
import { cents } from "../money";
import { offlineEntries } from "../offline";
import type { Space } from "../people";
import type { Sample } from "../sample";
import { contacts } from "./contacts";
import { type Invoice, invoices, pay, refundOf, standing, terms, usualTerm, validate } from "./invoices";
import { book, paymentJournals, payments } from "./payments";

const COUNT = 400;
const SPAN = 120; // days that they are spread over
const NOTES = [
  "",
  "",
  "",
  "Marchandise livrée au dépôt.",
  "Échange possible sous 7 jours, sur présentation du ticket.",
];

/** What happened to an invoice after it was validated. */
type Event = { date: string; happens(): void };

export function sampleInvoices(space: Space, sample: Sample) {
  const { times, int, pick, chance } = sample;
  const partners = {
    customer: contacts(space).where(({ customer, id }) => customer && id > 1),
    vendor: contacts(space).where(({ supplier }) => supplier),
  };
  const events: Event[] = [];
  openingDeposits(space);
  addLongDraft(space, partners.customer[0]!.id);

  times(COUNT - 1, (index) => {
    const age = Math.round(SPAN * (1 - index / COUNT)); // in order, so that numbers and dates go together
    const side = chance(0.2) ? "vendor" : "customer";
    const partnerId = pick(partners[side]).id;
    const currency = side === "vendor" && chance(0.25) ? "CDF" : space.currency;
    const vendorId = side === "vendor" ? partnerId : undefined;
    const lines: GivenLine[] = Array.from({ length: int(1, 5) }, () => ({
      productId: int(1, 2000),
      quantity: int(1, 6),
      ...(chance(0.1) && { discount: pick([5, 10, 12.5]) }),
    }));
    const invoice = invoices(space).add({
      state: "draft",
      kind: "invoice",
      side,
      number: null,
      partnerId,
      invoiceDate: day(-age),
      dueDate: null,
      paymentTermId: pick(terms(space).all()).id,
      partnerRef: side === "vendor" ? `F-${int(100, 999)}` : chance(0.1) ? `BC-${int(10, 99)}` : "",
      note: pick(NOTES),
      currency,
      lines: mergedLines(space, lines, { currency, vendorId }),
      settled: [],
      reversedId: null,
      isSealed: chance(0.05),
    });
    if (age < 20 && chance(0.3)) return; // still a draft
    if (chance(0.03)) return invoices(space).change(invoice, { state: "cancel" });
    validate(space, invoice);
    events.push(...eventsOf(space, invoice, sample));
  });
  for (const { happens } of events.sort(by(({ date }) => date))) happens();
  enterTwice(space);
  draftPayments(space, sample);
  payWithoutNetwork(space);
}

/** What the owner put in: money without a customer. */
function openingDeposits(space: Space) {
  for (const { id, currency } of paymentJournals(space)) {
    const amount = currency === "CDF" ? 8_000_000 : 12_000;
    const memo = "Apport du propriétaire";
    book(space, { direction: "in", partnerId: null, journalId: id, date: day(-SPAN), amount, memo });
  }
}

/** Invoice 1: as long as an invoice may be, with every kind of line. */
function addLongDraft(space: Space, partnerId: number) {
  const lines: GivenLine[] = Array.from({ length: 97 }, (_, index) => ({
    productId: index + 1,
    quantity: 1 + (index % 9),
  }));
  lines.splice(50, 0, { displayType: "line_section", label: "Commande de décembre", quantity: 0 });
  lines.push({ label: "Livraison à Goma", quantity: 1, priceUnit: 25, taxIds: [] });
  lines.push({ displayType: "line_note", label: "Les cartons vides se reprennent.", quantity: 0 });
  invoices(space).add({
    state: "draft",
    kind: "invoice",
    side: "customer",
    number: null,
    partnerId,
    invoiceDate: null,
    dueDate: null,
    paymentTermId: usualTerm(space, partnerId),
    partnerRef: "",
    note: "",
    currency: space.currency,
    lines: mergedLines(space, lines, { currency: space.currency }),
    settled: [],
    reversedId: null,
    isSealed: false,
  });
}

/** The older an invoice, the likelier it is paid. A few goods come back: all of them, or those of the first line. */
function eventsOf(space: Space, invoice: Invoice, { int, pick, chance }: Sample): Event[] {
  const age = daysBetween(invoice.invoiceDate!, day());
  const events: Event[] = [];
  if (chance(age > 30 ? 0.96 : age > 15 ? 0.8 : 0.4)) {
    const date = day(-int(0, age));
    const journalId = pick(paymentJournals(space).filter(({ currency }) => currency === invoice.currency)).id;
    const share = chance(age > 30 ? 0.97 : 0.7) ? 1 : 0.5;
    const happens = () => {
      const amount = cents(standing(space, invoice).residual * share);
      if (amount) pay(space, invoice, { journalId, amount, date });
    };
    events.push({ date, happens });
  }
  if (chance(0.07)) {
    const date = day(-int(0, age));
    const isPart = chance(0.4);
    const isValidated = chance(0.8);
    const happens = () => {
      const refund = refundOf(space, invoice, date, "Marchandise retournée");
      if (isPart) invoices(space).change(refund, { lines: refund.lines.slice(0, 1) });
      if (isValidated) validate(space, refund);
    };
    events.push({ date, happens });
  }
  return events;
}

/** Somebody typed the same paper bill again. */
function enterTwice(space: Space) {
  const bill = invoices(space)
    .where(({ side, state }) => side === "vendor" && state === "posted")
    .at(-1)!;
  const { id, writeDate, ...values } = bill;
  invoices(space).add({ ...values, state: "draft", number: null, settled: [] });
}

function draftPayments(space: Space, { times, pick, int }: Sample) {
  const customers = contacts(space).where(({ customer, id }) => customer && id > 1);
  const { id: journalId } = paymentJournals(space)[0]!;
  times(4, (index) =>
    payments(space).add({
      number: null,
      state: index ? "draft" : "cancel",
      direction: "in",
      partnerId: pick(customers).id,
      journalId,
      date: day(-index),
      memo: "Promesse de virement",
      amount: int(20, 400),
    }),
  );
}

/** Taken by the cashier without a network, and set aside. */
function payWithoutNetwork(space: Space) {
  const cashier = space.employees[1]!;
  const paid = invoices(space).where((one) => one.side === "customer" && standing(space, one).status === "paid");
  const journalId = paymentJournals(space).find(({ type }) => type === "cash")!.id;
  const cases: [InvoiceOfflineReason, "to_review" | "resolved" | "dismissed", string | null][] = [
    ["invoice_paid", "to_review", null],
    ["invoice_amount_exceeds_residual", "to_review", null],
    ["refused", "to_review", null],
    ["date_out_of_range", "resolved", null],
    ["invoice_paid", "dismissed", "Le client a repris son argent."],
  ];
  for (const [index, [reason, state, note]] of cases.entries()) {
    const { id, number, currency } = paid[index]!;
    const amount = 15 + index * 10;
    const key = `5face000-0000-4000-8000-00000000010${index}`;
    const at = now().toISOString();
    const payment = { journalId, amount, currency, date: day(), clientKey: key, capturedAt: at, residualSeen: amount };
    offlineEntries(space).add({
      key,
      kind: "invoice_payment",
      recordId: id,
      body: payment,
      amount,
      currency,
      login: cashier.login,
      author: cashier.name,
      receivedAt: new Date(now().getTime() - index * 7_000_000).toISOString(),
      state,
      reference: reason === "refused" ? null : number,
      reason,
      detail: reason === "refused" ? "validation_failed" : null,
      flags: [],
      note,
    });
  }
}
