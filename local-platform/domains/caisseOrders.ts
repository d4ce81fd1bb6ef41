// Orders of the till: their lines, what is due, and how they are paid.
import type { z } from "zod";
import {
  type CaisseLineInput,
  type CaisseOrder,
  type CaisseOrderRow,
  type CaisseOrderState,
  type caisseOrderSchema,
  type caissePaymentSchema,
  caisseShownUnitPrice,
} from "../../src/contract/caisse";
import { caisseOfflineReference } from "../../src/contract/caisseOffline";
import { type CaisseTotals, caisseOfflineTotals } from "../../src/contract/caisseTaxes";
import { now } from "../clock";
import { cents, moneyIn, sum } from "../money";
import type { Employee, Space } from "../people";
import { refuse } from "../refusals";
import type { SpaceCall } from "../routes";
import { type Row, table } from "../store";
import {
  catalogOf,
  floors,
  isSold,
  maySetPrice,
  methods,
  methodsOf,
  places,
  type Register,
  registers,
  type Session,
  sessions,
} from "./caisseRegisters";
import { contacts } from "./contacts";
import { products } from "./products";

type OrderLine = {
  id: number;
  productId: number;
  qty: number;
  discount: number;
  note: string;
  unitPrice: number;
  untaxed: number;
  total: number;
};
type Payment = { id: number; methodId: number; amount: number; isChange: boolean };
export type Order = Row & {
  sessionId: number;
  name: string;
  reference: string;
  state: CaisseOrderState;
  date: string;
  cashier: string;
  partnerId: number; // 0: none
  tableId: number; // 0: the counter
  customerCount: number;
  lines: OrderLine[];
  payments: Payment[];
};
export const orders = table<Order>("pos-order");

const NO_NUMBER = "/";
const HALF_CENT = 0.005 + 1e-9; // and what binary numbers leave
export const isPaid = ({ state }: Order) => state !== "draft" && state !== "cancel";
export const totalOf = ({ lines }: Order) => sum(lines, ({ total }) => total);
export const registerOf = (space: Space, { sessionId }: Order) =>
  registers(space).get(sessions(space).get(sessionId).configId);

/** The amounts of lines sold at a register, by the rules that its cashiers' phones know too. */
export function totalsOf(space: Space, register: Register, lines: CaisseLineInput[]): CaisseTotals {
  const wanted = new Set(lines.map(({ productId }) => productId));
  const catalog = catalogOf(
    space,
    register,
    products(space).where(({ id }) => wanted.has(id)),
  );
  const sellable = catalog.products.map((product) => ({ ...product, offlineSellable: true }));
  const totals = caisseOfflineTotals({ ...catalog, products: sellable }, lines);
  return totals.ok ? totals : refuse("caisse_product_unavailable");
}

/** Refuses what this person may not sell so. A price that the order has already isn't theirs. */
export function checkLines(space: Space, register: Register, user: Employee, lines: CaisseLineInput[], draft?: Order) {
  const kept = draft ? orderOf(space, draft).lines : [];
  const { products: listed } = catalogOf(
    space,
    register,
    products(space).where(
      (product) => isSold(register, product) && lines.some(({ productId }) => productId === product.id),
    ),
  );
  for (const { productId, price, discount } of lines) {
    const product = listed.find(({ id }) => id === productId) ?? refuse("caisse_product_unavailable");
    if (discount && !register.manualDiscount) refuse("caisse_discount_not_allowed");
    const known = kept.flatMap((line) => (line.productId === productId && caisseShownUnitPrice(line, true)) || []);
    const isOwnPrice =
      price !== undefined && [product.price.amount, ...known].every((one) => Math.abs(price - one) > HALF_CENT);
    if (isOwnPrice && !product.askPrice && !maySetPrice(register, user)) refuse("caisse_price_not_allowed");
  }
}

const storedLines = (lines: CaisseLineInput[], { lines: priced }: CaisseTotals): OrderLine[] =>
  lines.map(({ productId, qty, discount = 0, note = "" }, index) => {
    const { unitPrice, untaxed, total } = priced[index]!;
    return { id: index + 1, productId, qty, discount, note, unitPrice, untaxed, total };
  });

type Given = z.output<typeof caissePaymentSchema>[];
export function settled(space: Space, register: Register, totals: CaisseTotals, given: Given, partnerId: number) {
  const used = given.map(({ methodId, amount }) => {
    const method = methodsOf(space, register).find(({ id }) => id === methodId);
    return { amount, method: method ?? refuse("caisse_payment_invalid") };
  });
  if (!partnerId && used.some(({ method }) => method.kind === "pay_later")) refuse("caisse_partner_required");
  const cash = used.filter(({ method }) => method.isCash);
  const change = cents(sum(used, ({ amount }) => amount) - (cash.length ? totals.due : totals.total));
  if (change < 0) refuse("caisse_payment_insufficient");
  if (change > sum(cash, ({ amount }) => amount)) refuse("caisse_change_without_cash");
  const payments = used.map(({ method, amount }) => ({ methodId: method.id, amount, isChange: false }));
  if (change) payments.push({ methodId: cash[0]!.method.id, amount: -change, isChange: true });
  return payments.map((payment, index) => ({ id: index + 1, ...payment }));
}

type Sold = Pick<Order, "date" | "cashier" | "partnerId" | "tableId" | "customerCount" | "payments"> & {
  reference?: string;
};
/** Writes a paid sale down, in place of the draft that it goes on with. */
export function addSale(space: Space, session: Session, lines: CaisseLineInput[], sold: Sold, draft?: Order) {
  const register = registers(space).get(session.configId);
  const inSession = orders(space).where(({ sessionId }) => sessionId === session.id).length;
  const number = orders(space).where((one) => isPaid(one) && registerOf(space, one).id === register.id).length + 1;
  const values = {
    ...sold,
    sessionId: session.id,
    state: "paid" as const,
    name: `${register.name}/${String(number).padStart(4, "0")}`,
    reference: sold.reference ?? draft?.reference ?? `Commande ${caisseOfflineReference(session.id, 0, inSession + 1)}`,
    lines: storedLines(lines, totalsOf(space, register, lines)),
  };
  return draft ? orders(space).change(draft, values) : orders(space).add(values);
}

export function openSession(space: Space, id: number): Session {
  const session = sessions(space).get(id);
  if (session.state === "closing_control") refuse("caisse_session_closing");
  return session.state === "opened" ? session : refuse("caisse_session_not_open");
}

export function submit(body: z.output<typeof caisseOrderSchema>, { space, user }: SpaceCall): CaisseOrder {
  const { lines, payments, customerCount = 0, draft: isKept } = body;
  const session = openSession(space, body.sessionId);
  const register = registers(space).get(session.configId);
  const [partnerId, tableId] = [body.partnerId ?? 0, body.tableId ?? 0];
  if (isKept && !tableId) refuse("caisse_table_required");
  const floor = floors(space).find(places(space).find(tableId)?.floorId);
  if (tableId && floor?.configId !== register.id) refuse("caisse_table_invalid");
  const former = body.orderId ? orders(space).get(body.orderId) : undefined;
  if (former && former.state !== "draft") refuse("caisse_order_not_draft");
  checkLines(space, register, user, lines, former);
  const totals = totalsOf(space, register, lines);
  const about = { date: now().toISOString(), cashier: user.name, partnerId, tableId, customerCount };
  if (!isKept) {
    const paid = settled(space, register, totals, payments, partnerId);
    return orderOf(space, addSale(space, session, lines, { ...about, payments: paid }, former));
  }
  const count = orders(space).where(({ sessionId }) => sessionId === session.id).length + 1;
  const values = { ...about, sessionId: session.id, lines: storedLines(lines, totals), payments: [] };
  const kept = former
    ? orders(space).change(former, { ...values, date: former.date })
    : orders(space).add({
        ...values,
        name: NO_NUMBER,
        reference: `Commande ${caisseOfflineReference(session.id, 0, count)}`,
        state: "draft",
      });
  return orderOf(space, kept);
}

const named = (row?: { id: number; name: string }) => (row ? { id: row.id, name: row.name } : null);

export function orderOf(space: Space, order: Order): CaisseOrder {
  const { id, name, reference, state, date, cashier, customerCount, lines, payments } = order;
  const money = (amount: number) => moneyIn(space, amount);
  const register = registerOf(space, order);
  return {
    id,
    name,
    reference,
    state,
    date,
    company: { name: space.companyName, address: "Avenue du Port 12 · Bukavu" },
    config: { id: register.id, name: register.name },
    cashier,
    partner: named(contacts(space).find(order.partnerId)),
    table: named(places(space).find(order.tableId)),
    customerCount,
    trackingNumber: register.restaurant ? (id % 100) + 1 : null,
    lines: lines.map((line) => ({
      ...line,
      name: products(space).get(line.productId).name,
      discount: line.discount || null,
      note: line.note || null,
      untaxed: money(line.untaxed),
      total: money(line.total),
    })),
    tax: money(sum(lines, ({ total, untaxed }) => total - untaxed)),
    payments: payments.map(({ methodId, amount, ...payment }) => {
      return { ...payment, method: methods(space).get(methodId).name, amount: money(amount) };
    }),
    total: money(totalOf(order)),
    change: money(
      -sum(
        payments.filter(({ isChange }) => isChange),
        ({ amount }) => amount,
      ),
    ),
  };
}

export function orderRow(space: Space, order: Order): CaisseOrderRow {
  const { id, name, reference, state, date, cashier, sessionId, tableId, partnerId } = order;
  const register = registerOf(space, order);
  return {
    id,
    name,
    reference,
    state,
    date,
    config: { id: register.id, name: register.name },
    session: { name: sessions(space).get(sessionId).name },
    table: places(space).find(tableId)?.name ?? null,
    partner: contacts(space).find(partnerId)?.name ?? null,
    cashier,
    total: moneyIn(space, totalOf(order)),
  };
}
