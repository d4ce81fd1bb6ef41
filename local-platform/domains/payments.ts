// Money that came in and went out, and the journals that it is written in.
import type { AccountingJournal } from "../../src/contract/facturation";
import { day, daysBetween } from "../clock";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { notFound, refuseInWords } from "../refusals";
import { type Row, table } from "../store";

export type Journal = Row & {
  name: string;
  code: string;
  type: AccountingJournal["type"];
  currency: string;
  method?: string; // how money gets into it
};
export type Payment = Row & {
  number: string | null; // none before it is posted
  state: "draft" | "posted" | "cancel";
  direction: "in" | "out";
  partnerId: number | null;
  journalId: number;
  date: string;
  memo: string;
  amount: number; // in the journal's currency
};
export const journals = table<Journal>("journal");
export const payments = table<Payment>("payment");
/** One row: nothing is written any more on that day or before. */
export const closings = table<Row & { lockedUntil: string }>("closing");

const isTreasury = ({ type }: Journal) => type === "cash" || type === "bank";
export const paymentJournals = (space: Space) => journals(space).where(isTreasury);
export const paymentJournal = (space: Space, id: number) =>
  paymentJournals(space).find((journal) => journal.id === id) ?? notFound();

export const isLocked = (space: Space, date: string) => date <= closings(space).get(1).lockedUntil;
export function refuseIfLocked(space: Space, date: string) {
  if (isLocked(space, date)) refuseInWords(`La période comptable est verrouillée : rien ne s'y écrit plus au ${date}.`);
}

type Booked = Omit<Payment, "id" | "writeDate" | "number" | "state">;
/** Writes a payment down; whether it settles a document is another matter. */
export function book(space: Space, payment: Booked): Payment {
  refuseIfLocked(space, payment.date);
  const { code } = paymentJournal(space, payment.journalId);
  const given = payments(space).all();
  const number = nextNumber(
    given.map((one) => one.number),
    `P${code}/${payment.date.slice(0, 4)}/`,
  );
  return payments(space).add({ ...payment, number, state: "posted" });
}

const STATEMENT_AFTER = 3; // days
/** Cash is counted at once; the bank's statement comes some days later. */
export const isMatched = (space: Space, { journalId, date, state }: Payment) =>
  state === "posted" && (journals(space).get(journalId).type === "cash" || daysBetween(date, day()) >= STATEMENT_AFTER);

export function openBooks(space: Space) {
  const { currency } = space;
  const add = (name: string, code: string, type: Journal["type"], own = currency, method?: string) =>
    journals(space).add({ name, code, type, currency: own, method });
  add("Banque", "BNK", "bank", currency, "Virement");
  add("Caisse", "CSH", "cash", currency, "Espèces");
  add("Mobile Money", "MOB", "bank", currency, "Mobile Money");
  if (currency !== "CDF") add("Caisse en francs", "CDF", "cash", "CDF", "Espèces");
  add("Ventes", "FAC", "sale");
  add("Achats", "FF", "purchase");
  add("Opérations diverses", "OD", "general");
  closings(space).add({ lockedUntil: "" });
}
