// What each dashboard counts, from the tables that the space's lists show.
import type { DashboardApp } from "../../src/contract/accueil";
import type { InvoiceKind, InvoiceSide } from "../../src/contract/facturation";
import { totalsOf } from "../lines";
import { converted } from "../money";
import type { Space } from "../people";
import { isOrdered, purchases } from "./achats";
import { isPaid, orders as tickets, totalOf as ticketTotalOf } from "./caisseOrders";
import { contacts } from "./contacts";
import { leads, stages } from "./crm";
import { spending } from "./depenses";
import { jobs, workers } from "./employes";
import { productions } from "./fabricationTables";
import { entries } from "./feuilles-de-temps";
import { invoices, totalOf } from "./invoices";
import { daysOf, leaves } from "./leaves";
import { journals, payments } from "./payments";
import { products } from "./products";
import { projects, tasks } from "./projets";
import { applicants, isHired } from "./recrutement";
import { scraps } from "./scraps";
import { orders as sales } from "./ventes";
import { codeOf, inOwnUnit, movesOf, operations } from "./warehouse";

/** Something that happened: on a day or at an instant, how much of it, and whose or what it was. */
export type Counted = { date: string; value: number; name: string };
export type Measure = { label: string; rows: Counted[]; isMoney?: true; isBad?: true }; // isBad: less of it is better
export type Plan = { measures: [Measure, ...Measure[]]; share: string }; // share: how the first one spreads

const money = (label: string, rows: Counted[]): Measure => ({ label, rows, isMoney: true });
const amount = (label: string, rows: Counted[]): Measure => ({ label, rows });
/** How many there are, whatever each is worth. */
const count = (label: string, rows: Counted[]) =>
  amount(
    label,
    rows.map((row) => ({ ...row, value: 1 })),
  );
const bad = (measure: Measure): Measure => ({ ...measure, isBad: true });
const called = (name: string, rows: Counted[]) => rows.map((row) => ({ ...row, name }));

const productName = (space: Space, id: number) => products(space).get(id).name;
const workerName = (space: Space, id: number) => workers(space).get(id).name;
const partnerName = (space: Space, id: number) => contacts(space).get(id).name;

const paidTickets = (space: Space) => tickets(space).where(isPaid);
const atTheTill = (space: Space): Counted[] =>
  paidTickets(space).map((ticket) => ({ date: ticket.date, value: ticketTotalOf(ticket), name: ticket.cashier }));
const soldArticles = (space: Space): Counted[] =>
  paidTickets(space).flatMap(({ date, lines }) =>
    lines.map(({ productId, total }) => ({ date, value: total, name: productName(space, productId) })),
  );
const isRefund = ({ value }: Counted) => value < 0;

/** What was billed, or taken back, in the space's currency. */
const documents = (space: Space, side: InvoiceSide, kind: InvoiceKind): Counted[] =>
  invoices(space)
    .where((one) => one.state === "posted" && one.side === side && one.kind === kind)
    .map((one) => ({
      date: one.invoiceDate!,
      value: converted(space, totalOf(space, one), one.currency, space.currency) * (kind === "refund" ? -1 : 1),
      name: partnerName(space, one.partnerId),
    }));
const cashedIn = (space: Space): Counted[] =>
  payments(space)
    .where(({ state, direction, partnerId }) => state === "posted" && direction === "in" && partnerId)
    .map(({ date, amount, partnerId, journalId }) => ({
      date,
      value: converted(space, amount, journals(space).get(journalId).currency, space.currency),
      name: partnerName(space, partnerId!),
    }));

const moved = (space: Space, code: "incoming" | "outgoing"): Counted[] =>
  operations(space)
    .where((one) => one.state === "done" && codeOf(space, one) === code)
    .flatMap((one) =>
      movesOf(space, one).map((move) => ({
        date: one.dateDone!,
        value: inOwnUnit(space, move).quantity,
        name: productName(space, move.productId),
      })),
    );
const hours = (space: Space): Counted[] =>
  entries(space)
    .all()
    .map(({ date, hours, workerId }) => ({ date, value: hours, name: workerName(space, workerId) }));
const daysAway = (space: Space): Counted[] =>
  leaves(space)
    .where(({ state }) => state === "validate")
    .map((leave) => ({ date: leave.dateFrom, value: daysOf(leave), name: workerName(space, leave.workerId) }));

export const PLANS: Record<DashboardApp, (space: Space) => Plan> = {
  ensemble(space) {
    const till = atTheTill(space);
    const [billed, credited] = [documents(space, "customer", "invoice"), documents(space, "customer", "refund")];
    const bills = [...documents(space, "vendor", "invoice"), ...documents(space, "vendor", "refund")];
    return {
      measures: [
        money("Chiffre d'affaires", [...called("Comptoir", till), ...called("Factures", [...billed, ...credited])]),
        bad(money("Factures reçues et frais", [...bills, ...spending(space)])),
        count("Ventes", [...till.filter((ticket) => !isRefund(ticket)), ...billed]),
        bad(count("Retours", [...till.filter(isRefund), ...credited])),
      ],
      share: "Par activité",
    };
  },
  facturation(space) {
    const [billed, credited] = [documents(space, "customer", "invoice"), documents(space, "customer", "refund")];
    return {
      measures: [
        money("Facturé", [...billed, ...credited]),
        money("Encaissé", cashedIn(space)),
        count("Factures", billed),
        bad(count("Avoirs", credited)),
      ],
      share: "Meilleurs clients",
    };
  },
  ventes(space) {
    const rowsIn = (...states: string[]) =>
      sales(space)
        .where(({ state }) => states.includes(state))
        .map(({ date, lines, salesperson: name }) => ({ date, value: totalsOf(space, lines).total, name }));
    const confirmed = rowsIn("sale");
    return {
      measures: [
        money("Commandes", confirmed),
        count("Commandes confirmées", confirmed),
        count("Devis faits", rowsIn("draft", "sent", "sale", "cancel")),
      ],
      share: "Par vendeur",
    };
  },
  crm(space) {
    const rowsOf = (isLost: boolean) =>
      leads(space)
        .where((lead) => lead.isLost === isLost)
        .map(({ createdAt: date, expectedRevenue: value, stageId }) => {
          return { date, value, name: stages(space).get(stageId).name };
        });
    const [open, lost] = [rowsOf(false), rowsOf(true)];
    return {
      measures: [
        money("Montant espéré", open),
        count("Nouvelles pistes", [...open, ...lost]),
        bad(count("Pistes perdues", lost)),
      ],
      share: "Par étape",
    };
  },
  "point-de-vente"(space) {
    const till = atTheTill(space);
    return {
      measures: [
        money("Ventes", soldArticles(space)),
        count("Tickets", till),
        bad(count("Remboursements", till.filter(isRefund))),
      ],
      share: "Articles les plus vendus",
    };
  },
  achats(space) {
    const ordered = purchases(space)
      .where(isOrdered)
      .map(({ dateOrder: date, lines, vendorId }) => {
        return { date, value: totalsOf(space, lines).total, name: partnerName(space, vendorId) };
      });
    return { measures: [money("Achats", ordered), count("Commandes", ordered)], share: "Par fournisseur" };
  },
  stock(space) {
    const scrapped = scraps(space)
      .where(({ state }) => state === "done")
      .map(({ date, quantity: value, productId }) => ({ date, value, name: productName(space, productId) }));
    return {
      measures: [
        amount("Sorties", moved(space, "outgoing")),
        amount("Entrées", moved(space, "incoming")),
        bad(amount("Rebuts", scrapped)),
      ],
      share: "Articles les plus sortis",
    };
  },
  fabrication(space) {
    const made = productions(space)
      .where(({ state }) => state === "done")
      .map((one) => ({ date: one.dateFinished!, value: one.produced, name: productName(space, one.productId) }));
    return { measures: [amount("Articles fabriqués", made), count("Ordres terminés", made)], share: "Par article" };
  },
  projets(space) {
    const rowsBy = (date: "createdAt" | "updatedAt", isDone = false) =>
      tasks(space)
        .where(({ state }) => !isDone || state === "done")
        .map((task) => ({ date: task[date], value: 1, name: projects(space).get(task.projectId).name }));
    return {
      measures: [amount("Tâches terminées", rowsBy("updatedAt", true)), amount("Tâches créées", rowsBy("createdAt"))],
      share: "Par projet",
    };
  },
  employes: (space) => ({
    measures: [amount("Heures travaillées", hours(space)), bad(amount("Jours d'absence", daysAway(space)))],
    share: "Par personne",
  }),
  depenses: (space) => ({
    measures: [money("Dépenses", spending(space)), count("Notes de frais", spending(space))],
    share: "Par nature",
  }),
  conges: (space) => ({
    measures: [amount("Jours pris", daysAway(space)), count("Congés", daysAway(space))],
    share: "Par personne",
  }),
  recrutement(space) {
    const rows = (found: ReturnType<ReturnType<typeof applicants>["all"]>) =>
      found.map(({ appliedAt: date, jobId }) => ({
        date,
        value: 1,
        name: jobs(space).find(jobId)?.name ?? "Sans poste",
      }));
    const all = applicants(space).all();
    return {
      measures: [
        amount("Candidatures", rows(all)),
        amount("Embauches", rows(all.filter((row) => isHired(space, row)))),
      ],
      share: "Par poste",
    };
  },
  "feuilles-de-temps": (space) => ({ measures: [amount("Heures", hours(space))], share: "Par personne" }),
};
