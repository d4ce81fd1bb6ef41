// Sales that phones made without a network: written down as they were made, or left to a manager.
import {
  type CaisseOfflineFlag,
  type CaisseOfflineOrder,
  type CaisseOfflineReason,
  caisseOfflineOrderSchema,
} from "../../src/contract/caisseOffline";
import { now } from "../clock";
import type { OfflineRule } from "../offline";
import type { Space } from "../people";
import type { SpaceCall } from "../routes";
import { addSale, orders, totalsOf } from "./caisseOrders";
import {
  currentSession,
  isSold,
  maySetPrice,
  methodsOf,
  passes,
  productOf,
  type Register,
  registers,
  type Session,
  sessions,
} from "./caisseRegisters";
import { newSession } from "./caisseSessions";
import { contacts } from "./contacts";
import { products } from "./products";

const HOUR = 3_600_000;
const OLDEST = 72 * HOUR;
const CLOCK_SLACK = HOUR / 12;
const LARGEST_GAP = 0.05; // in the currency's hundred steps: what different roundings explain

const loginOf = ({ reference }: CaisseOfflineOrder) => Number(reference.split("-")[1]);
const gapOf = (space: Space, register: Register, { lines, total }: CaisseOfflineOrder) =>
  Math.abs(totalsOf(space, register, lines).due - total);
const cashMethod = (space: Space, register: Register, { cash }: CaisseOfflineOrder) =>
  methodsOf(space, register).find(({ id, isCash }) => id === cash.methodId && isCash);
const isDeleted = (space: Space, { lines }: CaisseOfflineOrder) =>
  lines.some(({ productId }) => !products(space).find(productId));

/** Why a sale can't be written down as it was made: the first that holds. */
function reasonFor(sale: CaisseOfflineOrder, { space, user, may }: SpaceCall): CaisseOfflineReason | undefined {
  const register = registers(space).find(sale.configId);
  const session = sessions(space).find(sale.sessionId);
  if (!register || session?.configId !== register.id) return "config_missing";
  const pass = passes(space).where(({ sessionId, login }) => sessionId === session.id && login === loginOf(sale))[0];
  if (pass?.person !== user.login) return "pass_unknown";
  if (!may("pay")) return "rights_revoked";
  if (sale.currency !== space.currency) return "currency_changed";
  if (!cashMethod(space, register, sale)) return "cash_method_missing";
  if (orders(space).where(({ reference }) => reference === sale.reference).length) return "duplicate_reference";
  if (isDeleted(space, sale)) return "product_deleted";
  const largest = LARGEST_GAP * (space.currency === "CDF" ? 100 : 1);
  return gapOf(space, register, sale) > largest + 1e-9 ? "amount_gap" : undefined;
}

function flagsOf(sale: CaisseOfflineOrder, { space, user }: SpaceCall): CaisseOfflineFlag[] {
  const register = registers(space).get(sale.configId);
  const age = now().getTime() - Date.parse(sale.soldAt);
  const sold = sale.lines.map((line) => {
    const product = products(space).get(line.productId);
    return { ...line, product, listed: productOf(space, register, product) };
  });
  const flags: Record<CaisseOfflineFlag, boolean> = {
    rounding_gap: gapOf(space, register, sale) > 1e-9,
    rescue_session: sessions(space).get(sale.sessionId).state !== "opened",
    product_archived: sold.some(({ product }) => !isSold(register, product)),
    partner_dropped: !!sale.partnerId && !contacts(space).find(sale.partnerId),
    price_unsigned: sold.some(({ sig, listed }) => sig !== null && sig !== listed.sig),
    price_not_allowed: !maySetPrice(register, user) && sold.some(({ sig, listed }) => sig === null && !listed.askPrice),
    discount_not_allowed: !register.manualDiscount && sold.some(({ discount }) => discount),
    clock_skew: age < -CLOCK_SLACK,
    late: age > OLDEST,
  };
  return (Object.keys(flags) as CaisseOfflineFlag[]).filter((flag) => flags[flag]);
}

/** The register's session for sales that came after their own was closed. */
function rescueOf(space: Space, session: Session): Session {
  if (session.state === "opened") return session;
  const { configId, name, userName } = session;
  return (
    sessions(space).where((one) => one.configId === configId && one.isRescue && one.state === "opened")[0] ??
    sessions(space).add({
      ...newSession(space, configId, userName, 0),
      name: `(SECOURS POUR ${name})`,
      isRescue: true,
    })
  );
}

function write(sale: CaisseOfflineOrder, session: Session, { space, user }: SpaceCall) {
  const { cash, soldAt, reference, lines } = sale;
  const partnerId = contacts(space).find(sale.partnerId)?.id ?? 0;
  const payments = [{ id: 1, methodId: cash.methodId, amount: cash.received, isChange: false }];
  if (cash.change) payments.push({ id: 2, methodId: cash.methodId, amount: -cash.change, isChange: true });
  const about = { date: soldAt, cashier: user.name, partnerId, tableId: 0, customerCount: 0 };
  addSale(space, session, lines, { ...about, reference, payments });
}

export const offlineSales: OfflineRule = {
  path: "caisse/offline-orders",
  schema: caisseOfflineOrderSchema,
  reference: (_, { reference }: CaisseOfflineOrder) => reference,
  apply(_, sale: CaisseOfflineOrder, call) {
    const reason = reasonFor(sale, call);
    if (reason) return reason;
    const flags = flagsOf(sale, call);
    write(sale, rescueOf(call.space, sessions(call.space).get(sale.sessionId)), call);
    return flags;
  },
  record(_, sale: CaisseOfflineOrder, target, call) {
    const { space } = call;
    const register = registers(space).find(sale.configId);
    const own = sessions(space).find(sale.sessionId);
    if (!register || !own) return "config_missing";
    const current = currentSession(space, register.id);
    if (target === "open" && current?.state !== "opened") return "session_not_open";
    if (!cashMethod(space, register, sale)) return "cash_method_missing";
    if (isDeleted(space, sale)) return "product_deleted";
    if (sale.currency !== space.currency) return "record_failed"; // francs would be booked as dollars
    write(sale, target === "open" ? current! : rescueOf(space, own), call);
  },
};
