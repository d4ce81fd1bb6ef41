// Requests for quotation, and the orders that they become at a vendor's.
import {
  isPurchaseEditable,
  type PurchaseOrder,
  type PurchaseSummary,
  purchaseCreateSchema,
  purchaseListQuerySchema,
  purchaseSupplierListQuerySchema,
  purchaseUpdateSchema,
  type Supplier,
} from "../../src/contract/achats";
import { tellsOf } from "../chatter";
import { day, now } from "../clock";
import type { Domain } from "../domain";
import { type Line, mergedLines, slip, totalsOf } from "../lines";
import { by, latest, pageOf } from "../lists";
import { moneyIn, sum } from "../money";
import { nextNumber } from "../numbering";
import type { Space } from "../people";
import { records, verb } from "../records";
import { invalid, refuse, refuseInWords } from "../refusals";
import { get } from "../routes";
import { type Row, table } from "../store";
import { contacts, soughtIn } from "./contacts";
import { invoice } from "./invoiceRecords";
import { invoices, usualTerm } from "./invoices";
import { announce, withdraw } from "./warehouse";

type Purchase = Row & {
  state: "draft" | "sent" | "purchase" | "done" | "cancel";
  number: string;
  vendorId: number;
  vendorReference: string;
  dateOrder: string; // an instant
  datePlanned: string | null; // a day
  lines: Line[];
  received: Record<number, number>; // pieces, by line
  buyer: string;
  invoiceIds: number[];
};
export const purchases = table<Purchase>("purchase-order");

const isProduct = ({ kind }: Line) => kind === "product";
export const isOrdered = ({ state }: Purchase) => state === "purchase" || state === "done";
const billsOf = (space: Space, { invoiceIds }: Purchase) =>
  invoices(space).where(({ id, state }) => invoiceIds.includes(id) && state !== "cancel");

function receiptStatus(purchase: Purchase): "pending" | "partial" | "full" | null {
  if (!isOrdered(purchase)) return null;
  const { lines, received } = purchase;
  const isFull = lines.filter(isProduct).every(({ id, quantity }) => (received[id] ?? 0) >= quantity);
  return isFull ? "full" : Object.values(received).some(Boolean) ? "partial" : "pending";
}

function summary(space: Space, purchase: Purchase): PurchaseSummary {
  const { id, number, vendorId, dateOrder, datePlanned, state, lines } = purchase;
  const receipt = receiptStatus(purchase);
  return {
    id,
    reference: number,
    vendor: contacts(space).get(vendorId).name,
    dateOrder,
    datePlanned: datePlanned && `${datePlanned}T09:00:00Z`,
    state,
    receiptStatus: receipt,
    late: isOrdered(purchase) && receipt !== "full" && !!datePlanned && datePlanned < day(),
    total: moneyIn(space, totalsOf(space, lines).total),
  };
}

const tell = tellsOf("purchase-order");

/** Goods came in for an order. */
export function receive(space: Space, number: string, vendorId: number | null, goods: Map<number, number>): void {
  const [ordered] = purchases(space).where((one) => one.number === number && one.vendorId === vendorId);
  if (!ordered) return;
  const received = { ...ordered.received };
  for (const { id, productId } of ordered.lines) {
    const quantity = goods.get(productId ?? 0);
    if (quantity) received[id] = (received[id] ?? 0) + quantity;
    goods.delete(productId ?? 0); // two lines of one product: the first has it all
  }
  purchases(space).change(ordered, { received });
}

const newPurchase = (space: Space) => ({
  state: "draft" as const,
  number: nextNumber(
    purchases(space)
      .all()
      .map(({ number }) => number),
    "P",
  ),
  dateOrder: now().toISOString(),
  datePlanned: null,
  vendorReference: "",
  received: {},
  invoiceIds: [],
});

function billOf(space: Space, { number, vendorId, vendorReference, lines }: Purchase) {
  return invoices(space).add({
    origin: number,
    state: "draft",
    kind: "invoice",
    side: "vendor",
    number: null,
    partnerId: vendorId,
    invoiceDate: null,
    dueDate: null,
    paymentTermId: usualTerm(space, vendorId),
    partnerRef: vendorReference,
    note: "",
    currency: space.currency,
    lines,
    settled: [],
    reversedId: null,
    isSealed: false,
  });
}

export const purchase = records({
  path: "achats/orders",
  table: purchases,
  query: purchaseListQuerySchema,
  label: ({ number }) => number,
  state: ({ state }) => state,
  chatter: "purchase-order",
  list: {
    rows: (_, { space }) =>
      purchases(space)
        .all()
        .map((row) => summary(space, row)),
    search: ({ vendor, reference }) => [vendor, reference],
    filters: {
      rfq: ({ state }) => isPurchaseEditable(state),
      to_receive: ({ receiptStatus }) => receiptStatus === "pending" || receiptStatus === "partial",
      orders: ({ state }) => state === "purchase" || state === "done",
      cancel: ({ state }) => state === "cancel",
    },
    sorts: {
      date_desc: latest(({ dateOrder }) => dateOrder),
      date_asc: by(({ dateOrder }) => dateOrder),
      amount_desc: latest(({ total }) => total.amount),
    },
    item: (row: PurchaseSummary) => row,
  },
  detail(row, { space, may }): Omit<PurchaseOrder, "id" | "writeDate" | "links"> {
    const { state, vendorId, vendorReference, buyer, received } = row;
    const { lines, untaxed, taxes, total } = slip(space, row.lines, space.currency);
    const isRequest = isPurchaseEditable(state);
    const isBilled = billsOf(space, row).length > 0;
    return {
      ...summary(space, row),
      invoiceStatus: isOrdered(row) && !isBilled ? "to_invoice" : null,
      vendorId,
      vendorEmail: contacts(space).get(vendorId).email || null,
      vendorReference: vendorReference || null,
      company: space.companyName,
      buyer,
      report: "purchase.report_purchaseorder",
      lines: lines.map((line) => ({
        id: line.id,
        displayType: line.kind === "product" ? null : (`line_${line.kind}` as const),
        productId: line.productId,
        product: line.label,
        quantity: line.quantity,
        received: received[line.id] ?? 0,
        uomId: line.uomId,
        uom: line.uom,
        priceUnit: moneyIn(space, line.unitPrice),
        discount: line.discount,
        taxPercent: sum(line.taxes, ({ percent }) => percent),
        subtotal: line.subtotal,
      })),
      untaxed,
      tax: moneyIn(
        space,
        sum(taxes, ({ amount }) => amount.amount),
      ),
      total,
      canSend: may("write") && isRequest,
      canConfirm: may("write") && isRequest,
      canEdit: may("write") && isRequest,
      canBill: may("post") && isOrdered(row) && !isBilled,
      canDraft: may("write") && state === "cancel",
      canCancel: may("write") && state !== "cancel" && state !== "done",
    };
  },
  create: {
    schema: purchaseCreateSchema,
    tells: ["id", "reference"],
    run({ lines, ...body }, { space, user }) {
      if (!contacts(space).find(body.vendorId)) invalid({ path: "vendorId", message: "validation_failed" });
      return purchases(space).add({
        ...newPurchase(space),
        ...body,
        lines: mergedLines(space, lines, { currency: space.currency, vendorId: body.vendorId }),
        buyer: user.name,
      });
    },
  },
  update: {
    schema: purchaseUpdateSchema,
    run(row, { lines, ...body }, { space }) {
      if (!isPurchaseEditable(row.state)) refuse("purchase_not_draft");
      const pricing = { currency: space.currency, vendorId: body.vendorId ?? row.vendorId, isAnew: true };
      purchases(space).change(row, { ...body, lines: lines && mergedLines(space, lines, pricing, row.lines) });
    },
  },
  verbs: {
    confirm: verb("write", null, (row: Purchase, _, call) => {
      if (!isPurchaseEditable(row.state)) refuse("purchase_not_draft");
      const datePlanned = row.datePlanned ?? day(7);
      purchases(call.space).change(row, { state: "purchase", dateOrder: now().toISOString(), datePlanned });
      announce(call.space, "incoming", {
        partnerId: row.vendorId,
        origin: row.number,
        planned: datePlanned,
        lines: row.lines,
      });
      tell(call, row, "Commande confirmée");
    }),
    send: verb("write", null, (row: Purchase, _, call) => {
      if (!isPurchaseEditable(row.state)) refuse("purchase_not_draft");
      const email = contacts(call.space).get(row.vendorId).email || refuse("purchase_vendor_email_missing");
      purchases(call.space).change(row, { state: "sent" });
      tell(call, row, `Envoyée à ${email}`);
      return (answer: PurchaseOrder) => ({ order: answer, email });
    }),
    cancel: verb("write", null, (row: Purchase, _, call) => {
      const { space } = call;
      if (Object.values(row.received).some(Boolean))
        refuseInWords("Une réception est déjà faite : retournez-la d'abord.");
      if (billsOf(space, row).some(({ state }) => state === "posted"))
        refuseInWords("Une facture est déjà validée pour cette commande.");
      purchases(space).change(row, { state: "cancel" });
      withdraw(space, { partnerId: row.vendorId, origin: row.number });
      tell(call, row, "Annulée");
    }),
    draft: verb("write", null, (row: Purchase, _, call) => {
      if (row.state !== "cancel") refuse("purchase_not_draft");
      purchases(call.space).change(row, { state: "draft" });
      tell(call, row, "Remise en brouillon");
    }),
    bill: verb("post", null, (row: Purchase, _, { space }) => {
      if (!isOrdered(row) || billsOf(space, row).length) refuseInWords("Il n'y a rien à facturer sur cette commande.");
      const { id } = billOf(space, row);
      purchases(space).change(row, { invoiceIds: [...row.invoiceIds, id] });
      return { invoiceId: id };
    }),
  },
});

export const achatsDomain: Domain = {
  slug: "achats",
  app: "achats",
  records: [purchase],
  links: [
    {
      from: "contacts",
      key: "purchases",
      to: purchase,
      rows: (id, space) => purchases(space).where(({ vendorId }) => vendorId === id),
    },
    {
      from: purchase.path,
      key: "bills",
      to: invoice,
      rows: (id, space) => billsOf(space, purchases(space).get(id)),
    },
  ],
  routes: [
    get("achats/suppliers", purchaseSupplierListQuerySchema, (query, { space }) =>
      pageOf(
        contacts(space).where(({ supplier }) => supplier),
        query,
        { search: soughtIn, sorts: { name: by(({ name }) => name) } },
        ({ id, name, city, phone, mobile }): Supplier => ({
          id,
          name,
          city: city || null,
          phone: mobile || phone || null,
          purchaseCount: purchases(space).where(({ vendorId }) => vendorId === id).length,
        }),
      ),
    ),
  ],
  reports: {
    "purchase.report_purchaseorder"(id, space) {
      const { reference, vendor, total } = summary(space, purchases(space).get(id));
      return [`Commande ${reference}`, vendor ?? "", `Total ${total.amount} ${total.currency}`];
    },
  },
  sample(space, { times, int, pick, chance }) {
    const vendors = contacts(space).where(({ supplier }) => supplier);
    times(80, (index) => {
      const vendorId = pick(vendors).id;
      const given = Array.from({ length: int(1, 6) }, () => ({ productId: int(1, 2000), quantity: int(5, 60) }));
      const lines = mergedLines(space, given, { currency: space.currency, vendorId });
      const state = pick(["draft", "sent", "purchase", "purchase", "purchase", "done", "cancel"] as const);
      const share = state === "done" ? 1 : state === "purchase" ? pick([0, 0.5, 1]) : 0;
      purchases(space).add({
        ...newPurchase(space),
        state,
        vendorId,
        vendorReference: chance(0.3) ? `PF-${int(100, 999)}` : "",
        dateOrder: `${day(index - 80)}T09:${String(int(10, 59))}:00Z`,
        datePlanned: day(index - 80 + int(3, 20)),
        lines,
        received: Object.fromEntries(lines.map(({ id, quantity }) => [id, Math.floor(quantity * share)])),
        buyer: pick(space.employees).name,
      });
    });
  },
};
