// The books of a space, read from its invoices and payments: nothing is counted twice, or stored.
import {
  type AccountingEntry,
  type AccountingJournal,
  type AccountingOverview,
  accountingEntriesQuerySchema,
  type InvoiceSide,
  type JournalEntriesPage,
} from "../../src/contract/facturation";
import { day } from "../clock";
import type { Domain } from "../domain";
import { latest, pageOf } from "../lists";
import { converted, moneyIn, sum } from "../money";
import type { Space } from "../people";
import { get } from "../routes";
import { type Row, table } from "../store";
import { contacts } from "./contacts";
import { type Invoice, invoices, standing, summary } from "./invoices";
import { isMatched, type Journal, journals, type Payment, payments } from "./payments";

/** What is written by hand in the journal of miscellaneous operations. */
const otherEntries = table<Row & { journalId: number; date: string; number: string; amount: number }>("other-entry");

const SIDE_OF: Partial<Record<Journal["type"], InvoiceSide>> = { sale: "customer", purchase: "vendor" };
const documentsOf = (space: Space, side: InvoiceSide) => invoices(space).where((invoice) => invoice.side === side);
const paymentsIn = (space: Space, { id }: Journal) => payments(space).where(({ journalId }) => journalId === id);

/** What a document leaves to settle, in the space's currency. A credit note lowers it. */
function leftOf(space: Space, invoice: Invoice) {
  const { residual } = standing(space, invoice);
  if (invoice.state !== "posted") return 0;
  return converted(space, invoice.kind === "refund" ? -residual : residual, invoice.currency, space.currency);
}
const owed = (space: Space, side: InvoiceSide) =>
  moneyIn(
    space,
    sum(documentsOf(space, side), (invoice) => leftOf(space, invoice)),
  );

function accountingJournal(space: Space, journal: Journal): AccountingJournal {
  const { id, name, type, code, currency } = journal;
  const side = SIDE_OF[type];
  if (side) {
    const documents = documentsOf(space, side);
    const count = documents.filter((invoice) => leftOf(space, invoice)).length;
    const drafts = documents.filter(({ state }) => state === "draft").length;
    return { id, name, type, code, open: { count, amount: owed(space, side) }, drafts };
  }
  if (type === "general") return { id, name, type, code };
  const kept = paymentsIn(space, journal);
  const total = (isIn: (payment: Payment) => boolean) => moneyIn(space, sum(kept.filter(isIn), signed), currency);
  return {
    id,
    name,
    type,
    code,
    balance: total((payment) => isMatched(space, payment)),
    pending: total((payment) => payment.state === "posted" && !isMatched(space, payment)),
    drafts: kept.filter(({ state }) => state === "draft").length,
  };
}
const signed = ({ amount, direction }: Payment) => (direction === "in" ? amount : -amount);

function entriesOf(space: Space, journal: Journal): AccountingEntry[] {
  const side = SIDE_OF[journal.type];
  if (side)
    return documentsOf(space, side).map((invoice) => {
      const { id, partner, reference, invoiceDate, total } = summary(space, invoice);
      const { kind, state } = invoice;
      const isIn = (side === "customer") === (kind === "invoice");
      return {
        id,
        partner: partner.name,
        reference,
        date: invoiceDate ?? undefined,
        amount: total,
        direction: isIn ? "in" : "out",
        state,
        moveType: `${side === "customer" ? "out" : "in"}_${kind}`,
      };
    });
  if (journal.type === "general")
    return otherEntries(space)
      .where(({ journalId }) => journalId === journal.id)
      .map(({ id, date, number, amount }) => {
        return { id, reference: number, date, amount: moneyIn(space, amount), state: "posted", moveType: "entry" };
      });
  return paymentsIn(space, journal).map(({ id, partnerId, number, date, amount, direction, state }) => ({
    id,
    partner: contacts(space).find(partnerId)?.name ?? null,
    reference: number,
    date,
    amount: moneyIn(space, amount, journal.currency),
    direction,
    state,
    moveType: "entry",
  }));
}

export const accountingDomain: Domain = {
  slug: "comptabilite",
  app: "comptabilite",
  routes: [
    get(
      "facturation/accounting",
      null,
      (_, { space }): AccountingOverview => ({
        asOf: day(),
        receivable: owed(space, "customer"),
        payable: owed(space, "vendor"),
        journals: journals(space)
          .all()
          .map((journal) => accountingJournal(space, journal)),
      }),
      { right: "accounting" },
    ),
    get(
      "facturation/accounting/journals/:id",
      accountingEntriesQuerySchema,
      (query, { space, params }): JournalEntriesPage => {
        const journal = journals(space).get(Number(params.id));
        const sorts = { date_desc: latest(({ date = "9999" }: AccountingEntry) => date) };
        const search = ({ partner, reference }: AccountingEntry) => [partner, reference];
        const page = pageOf(entriesOf(space, journal).reverse(), query, { search, sorts }, (entry) => entry);
        return { ...page, journal: accountingJournal(space, journal) };
      },
      { right: "accounting" },
    ),
  ],
  sample(space, { times, int }) {
    const { id: journalId } = journals(space).where(({ type }) => type === "general")[0]!;
    times(4, (index) => {
      const date = day(-30 * (4 - index));
      const number = `OD/${date.slice(0, 4)}/${String(index + 1).padStart(4, "0")}`;
      otherEntries(space).add({ journalId, date, number, amount: int(400, 900) });
    });
  },
};
