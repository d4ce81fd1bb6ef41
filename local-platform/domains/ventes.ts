// Quotations, and the orders that they become.
import {
  isSaleQuotation,
  type SaleOrder,
  type SaleOrderRow,
  type SaleOrderState,
  saleOrderListQuerySchema,
  saleQuotationSchema,
  saleQuotationUpdateSchema,
} from "../../src/contract/ventes";
import { tellsOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { type Line, mergedLines, slip, totalsOf } from "../lines";
import { latest } from "../lists";
import { moneyIn } from "../money";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { records, verb } from "../records";
import { invalid, refuse } from "../refusals";
import { type Row, table } from "../store";
import { contacts } from "./contacts";
import { invoice } from "./invoiceRecords";
import { invoices, terms, usualTerm } from "./invoices";
import { announce, withdraw } from "./warehouse";

type Order = Row & {
  state: SaleOrder["state"];
  number: string;
  partnerId: number;
  date: string;
  validUntil: string | null;
  customerRef: string;
  note: string;
  lines: Line[];
  salesperson: string;
  invoiceIds: number[];
  opportunityId: number; // 0: none
  isLocked: boolean; // delivered: it can't be cancelled any more
};
export const orders = table<Order>("sale-order");

const VALIDITY = 30; // days, unless a quotation says otherwise

const liveInvoices = (space: Space, { invoiceIds }: Order) =>
  invoices(space).where(({ id, state }) => invoiceIds.includes(id) && state !== "cancel");

function standing(space: Space, order: Order): SaleOrderState {
  const { state, validUntil } = order;
  const isOrder = state === "sale";
  return {
    state,
    expired: isSaleQuotation(state) && !!validUntil && validUntil < day(),
    invoiceStatus: !isOrder ? "no" : liveInvoices(space, order).length ? "invoiced" : "to_invoice",
  };
}

function summary(space: Space, order: Order): SaleOrderRow {
  const { id, number, date, validUntil, partnerId, lines } = order;
  return {
    id,
    reference: number,
    date,
    validUntil,
    partner: { id: partnerId, name: contacts(space).get(partnerId).name },
    total: moneyIn(space, totalsOf(space, lines).total),
    ...standing(space, order),
  };
}

export const openQuotations = (space: Space) =>
  orders(space)
    .where(({ state }) => isSaleQuotation(state))
    .map((row) => summary(space, row))
    .filter(({ expired }) => !expired);

const tell = tellsOf("sale-order");

const mustBeQuotation = ({ state }: Order) => isSaleQuotation(state) || refuse("sale_not_quotation");

function invoiceOf(space: Space, order: Order) {
  const { partnerId, lines, customerRef, note } = order;
  return invoices(space).add({
    state: "draft",
    kind: "invoice",
    side: "customer",
    number: null,
    partnerId,
    invoiceDate: null,
    dueDate: null,
    paymentTermId: usualTerm(space, partnerId),
    partnerRef: customerRef,
    note,
    currency: space.currency,
    lines,
    settled: [],
    reversedId: null,
    isSealed: false,
  });
}

/** Goods left for an order. */
export function deliver(space: Space, number: string, partnerId: number | null): void {
  for (const row of orders(space).where((one) => one.number === number && one.partnerId === partnerId))
    orders(space).change(row, { isLocked: true });
}

const newOrder = (space: Space) => ({
  state: "draft" as const,
  number: nextNumber(
    orders(space)
      .all()
      .map(({ number }) => number),
    "S",
  ),
  date: day(),
  customerRef: "",
  note: "",
  invoiceIds: [],
  opportunityId: 0,
  isLocked: false,
});

export const order = records({
  path: "ventes/orders",
  table: orders,
  query: saleOrderListQuerySchema,
  label: ({ number }) => number,
  state: ({ state }) => state,
  chatter: "sale-order",
  list: {
    rows: (_, { space }) =>
      orders(space)
        .all()
        .map((row) => summary(space, row)),
    search: ({ partner, reference }) => [partner.name, reference],
    filters: {
      quotations: ({ state }) => isSaleQuotation(state),
      orders: ({ state }) => state === "sale",
      to_invoice: ({ invoiceStatus }) => invoiceStatus === "to_invoice",
    },
    sorts: {
      date_desc: latest(({ date, id }) => `${date} ${String(id).padStart(9, "0")}`),
      amount_desc: latest(({ total }) => total.amount),
    },
    item: (row: SaleOrderRow) => row,
  },
  detail(row, { space }): Omit<SaleOrder, "id" | "writeDate" | "links"> {
    const { partnerId, customerRef, note, salesperson, isLocked } = row;
    return {
      ...summary(space, row),
      ...slip(space, row.lines, space.currency),
      locked: isLocked,
      partnerEmail: contacts(space).get(partnerId).email || null,
      issuer: { name: space.companyName, detail: contacts(space).get(1).city || null },
      paymentTerm: terms(space).get(usualTerm(space, partnerId)).name,
      customerRef: customerRef || null,
      salesperson,
      note: note || null,
    };
  },
  create: {
    schema: saleQuotationSchema,
    run({ lines, validityDate, ...body }, { space, user }) {
      if (!contacts(space).find(body.partnerId)) invalid({ path: "partnerId", message: "validation_failed" });
      return orders(space).add({
        ...newOrder(space),
        ...body,
        validUntil: validityDate ?? day(VALIDITY),
        lines: mergedLines(space, lines, { currency: space.currency }),
        salesperson: user.name,
      });
    },
  },
  update: {
    schema: saleQuotationUpdateSchema,
    run(row, { lines, validityDate, ...body }, { space }) {
      mustBeQuotation(row);
      orders(space).change(row, {
        ...body,
        validUntil: validityDate,
        lines: lines && mergedLines(space, lines, { currency: space.currency }, row.lines),
      });
    },
  },
  verbs: {
    confirm: verb("write", null, (row: Order, _, call) => {
      mustBeQuotation(row);
      orders(call.space).change(row, { state: "sale", date: day() });
      announce(call.space, "outgoing", { partnerId: row.partnerId, origin: row.number, lines: row.lines });
      tell(call, row, "Devis confirmé");
    }),
    send: verb("write", null, (row: Order, _, call) => {
      mustBeQuotation(row);
      const email = contacts(call.space).get(row.partnerId).email || refuse("sale_partner_email_missing");
      orders(call.space).change(row, { state: "sent" });
      tell(call, row, `Devis envoyé à ${email}`);
      return (answer: SaleOrder) => ({ order: answer, email });
    }),
    invoice: verb("write", null, (row: Order, _, call) => {
      const { space } = call;
      if (row.state !== "sale") refuse("sale_not_order");
      if (liveInvoices(space, row).length) refuse("sale_nothing_to_invoice");
      orders(space).change(row, { invoiceIds: [...row.invoiceIds, invoiceOf(space, row).id] });
      tell(call, row, "Facture créée en brouillon");
    }),
    cancel: verb("write", null, (row: Order, _, call) => {
      const { space } = call;
      if (row.isLocked || row.state === "cancel") refuse("sale_not_quotation");
      for (const draft of liveInvoices(space, row).filter(({ state }) => state === "draft"))
        invoices(space).change(draft, { state: "cancel" });
      orders(space).change(row, { state: "cancel" });
      withdraw(space, { partnerId: row.partnerId, origin: row.number });
      tell(call, row, "Annulé");
    }),
    draft: verb("write", null, (row: Order, _, call) => {
      if (row.state !== "cancel") refuse("sale_not_quotation");
      orders(call.space).change(row, { state: "draft" });
      tell(call, row, "Remis en devis");
    }),
  },
});

export const ventesDomain: Domain = {
  slug: "ventes",
  app: "ventes",
  records: [order],
  links: [
    {
      from: "contacts",
      key: "orders",
      to: order,
      rows: (id, space) => orders(space).where(({ partnerId }) => partnerId === id),
    },
    {
      from: order.path,
      key: "invoices",
      to: invoice,
      rows: (id, space) => liveInvoices(space, orders(space).get(id)),
    },
    {
      from: invoice.path,
      key: "origin",
      to: order,
      rows: (id, space) => orders(space).where(({ invoiceIds }) => invoiceIds.includes(id)),
    },
  ],
  reports: {
    "sale.report_saleorder"(id, space) {
      const { reference, partner, total } = summary(space, orders(space).get(id));
      return [`Devis ${reference}`, partner.name, `Total ${total.amount} ${total.currency}`];
    },
  },
  sample(space, { times, int, pick, chance }) {
    const customers = contacts(space).where(({ customer, id }) => customer && id > 1);
    const salesperson = () => pick(space.employees).name;
    // The older orders are those that the space's invoices came from.
    const invoiced = invoices(space).where(
      ({ side, kind, state }) => side === "customer" && kind === "invoice" && state === "posted",
    );
    for (const { id, partnerId, invoiceDate, lines } of invoiced.filter((_, index) => index % 3 === 0))
      orders(space).add({
        ...newOrder(space),
        state: "sale",
        date: invoiceDate!,
        partnerId,
        validUntil: null,
        lines,
        salesperson: salesperson(),
        invoiceIds: [id],
        isLocked: chance(0.3),
      });
    times(45, (index) => {
      const date = day(index - 45);
      const given = Array.from({ length: int(1, 6) }, () => ({ productId: int(1, 2000), quantity: int(1, 12) }));
      orders(space).add({
        ...newOrder(space),
        state: pick(["draft", "sent", "sent", "sale", "cancel"] as const),
        date,
        partnerId: pick(customers).id,
        validUntil: day(VALIDITY, new Date(date)),
        customerRef: chance(0.2) ? `BC-${int(10, 99)}` : "",
        lines: mergedLines(space, given, { currency: space.currency }),
        salesperson: salesperson(),
      });
    });
  },
};
