// Sessions of the till, from the opening cash to the count, and what a day brought.
import type {
  CaisseCloseInput,
  CaisseDayBoard,
  CaissePaymentTotal,
  CaisseSession,
  CaisseSessionRow,
  CaisseTopProduct,
} from "../../src/contract/caisse";
import { caisseOfflineReference } from "../../src/contract/caisseOffline";
import { day, now } from "../clock";
import { cents, moneyIn, sum } from "../money";
import { offlineEntries } from "../offline";
import type { Space } from "../people";
import { refuse, refuseInWords } from "../refusals";
import type { SpaceCall } from "../routes";
import { isPaid, type Order, orders, registerOf, totalOf } from "./caisseOrders";
import {
  currentSession,
  methods,
  methodsOf,
  passes,
  type Register,
  registers,
  type Session,
  sessions,
} from "./caisseRegisters";
import { products, units } from "./products";

const HOUR = 3_600_000;
const KINSHASA = HOUR; // ahead of UTC, all year
const MOST_TICKETS = 5000;
const TOP = 10;

const ordersIn = (space: Space, { id }: Session) => orders(space).where(({ sessionId }) => sessionId === id);

function paymentsOf(space: Space, register: Register, paid: Order[]): CaissePaymentTotal[] {
  return methodsOf(space, register).flatMap(({ id, kind, name }) => {
    const own = paid.map(({ payments }) => payments.filter(({ methodId }) => methodId === id));
    const count = own.filter(({ length }) => length).length;
    const amount = moneyIn(
      space,
      sum(own.flat(), (payment) => payment.amount),
    );
    return count ? [{ methodId: id, kind, name, count, amount }] : [];
  });
}

export function cashOf(space: Space, session: Session) {
  const { cashControl } = registers(space).get(session.configId);
  if (!cashControl) return { expected: null, difference: null };
  const paid = ordersIn(space, session).flatMap(({ payments }) => payments);
  const inCash = paid.filter(({ methodId }) => methods(space).get(methodId).isCash);
  const expected = cents(session.openingCash + sum(inCash, ({ amount }) => amount));
  return { expected, difference: session.countedCash === null ? null : cents(session.countedCash - expected) };
}

/** Numbers that a phone gave out and that never came. */
function missingTickets(space: Space, session: Session): string[] {
  const received = [...orders(space).all(), ...offlineEntries(space).all()]; // also those set aside for a reviewer
  const came = new Set(received.map(({ reference }) => reference ?? ""));
  return passes(space)
    .where(({ sessionId }) => sessionId === session.id)
    .flatMap(({ login }) => {
      const ticket = (sequence: number) => caisseOfflineReference(session.id, login, sequence);
      const start = ticket(1).slice(0, -4);
      const last = Math.max(
        0,
        ...[...came].map((one) => (one.startsWith(start) ? Number(one.slice(start.length)) : 0)),
      );
      return Array.from({ length: last }, (_, index) => ticket(index + 1)).filter((one) => !came.has(one));
    });
}

export function sessionOf({ space, user }: Pick<SpaceCall, "space" | "user">, session: Session): CaisseSession {
  const register = registers(space).get(session.configId);
  const { cashControl, authorizedDifference } = register;
  const all = ordersIn(space, session);
  const paid = all.filter(isPaid);
  const money = (amount: number) => moneyIn(space, amount);
  const moneyOrNull = (amount: number | null) => (amount === null ? null : money(amount));
  const { expected, difference } = cashOf(space, session);
  const { id, name, state, userName, startAt, stopAt, openingCash, countedCash, openingNotes, closingNotes } = session;
  return {
    ...{ id, name, state, userName, startAt, stopAt, cashControl },
    config: { id: register.id, name: register.name },
    currency: space.currency,
    openingCash: money(openingCash),
    expectedCash: moneyOrNull(expected),
    countedCash: moneyOrNull(countedCash),
    difference: moneyOrNull(difference),
    authorizedDifference: cashControl ? money(authorizedDifference) : null,
    isManager: !!user.isManager,
    orderCount: paid.length,
    draftCount: all.filter(({ state }) => state === "draft").length,
    total: money(sum(paid, totalOf)),
    payments: paymentsOf(space, register, paid),
    missingTickets: missingTickets(space, session),
    openingNotes: openingNotes || null,
    closingNotes: closingNotes || null,
  };
}

export function sessionRow(space: Space, session: Session): CaisseSessionRow {
  const { id, name, state, configId, userName, startAt } = session;
  const paid = ordersIn(space, session).filter(isPaid);
  const { difference } = cashOf(space, session);
  return {
    ...{ id, name, state, userName, startAt },
    config: { id: configId, name: registers(space).get(configId).name },
    orderCount: paid.length,
    difference: difference === null ? null : moneyIn(space, difference),
    total: moneyIn(space, sum(paid, totalOf)),
  };
}

export const newSession = (space: Space, configId: number, userName: string, openingCash: number) => ({
  configId,
  name: `POS/${String(sessions(space).all().length + 1).padStart(5, "0")}`,
  state: "opened" as const,
  userName,
  startAt: now().toISOString(),
  stopAt: null,
  openingCash,
  countedCash: null,
  openingNotes: "",
  closingNotes: "",
  isRescue: false,
});

export function open(register: Register, openingCash: number, notes: string, { space, user }: SpaceCall): Session {
  const current = currentSession(space, register.id);
  const opening = { openingCash: register.cashControl ? openingCash : 0, openingNotes: notes };
  if (current?.state === "opening_control") return sessions(space).change(current, { ...opening, state: "opened" });
  if (current && current.state !== "closed") refuseInWords("Une session est déjà ouverte à cette caisse.");
  return sessions(space).add({ ...newSession(space, register.id, user.name, 0), ...opening });
}

export function close(session: Session, { countedCash, notes = "" }: CaisseCloseInput, { space, user }: SpaceCall) {
  const { cashControl, authorizedDifference } = registers(space).get(session.configId);
  if (session.state === "closed") refuse("caisse_session_closed");
  if (ordersIn(space, session).some(({ state }) => state === "draft")) refuse("caisse_draft_orders_open");
  if (cashControl && typeof countedCash !== "number") refuse("caisse_invalid_amount");
  const counted = cashControl ? countedCash! : null;
  const gap = counted === null ? 0 : Math.abs(cents(counted - cashOf(space, session).expected!));
  if (gap > authorizedDifference && !user.isManager) refuse("caisse_cash_difference_too_large");
  const stopAt = now().toISOString();
  return sessions(space).change(session, { state: "closed", stopAt, countedCash: counted, closingNotes: notes });
}

const hourOf = (instant: string) => new Date(Date.parse(instant) + KINSHASA).getUTCHours();
const dayOf = (instant: string) => day(0, new Date(instant));

export function dayBoard(register: Register, date: string, call: SpaceCall): CaisseDayBoard {
  const { space } = call;
  const money = (amount: number) => moneyIn(space, amount);
  const paid = orders(space).where(
    (order) => isPaid(order) && dayOf(order.date) === date && registerOf(space, order).id === register.id,
  );
  const sales = sum(paid, totalOf);
  const refunds = paid.filter((order) => totalOf(order) < 0);
  const discounted = paid.flatMap(({ lines }) => lines).filter(({ discount }) => discount);
  const saved = sum(discounted, ({ total, discount }) =>
    discount < 100 ? (total / (1 - discount / 100)) * (discount / 100) : 0,
  );
  const soldAt = paid.map((order) => hourOf(order.date));
  const [first, last] = [Math.min(...soldAt), Math.max(...soldAt)];
  const hours = Array.from({ length: paid.length && last - first + 1 }, (_, index) => first + index);
  const sold = new Map<number, CaisseTopProduct>();
  for (const { productId, qty, total } of paid.flatMap(({ lines }) => lines)) {
    const { name, uomId } = products(space).get(productId);
    const former = sold.get(productId) ?? {
      productId,
      name,
      qty: 0,
      uom: units(space).get(uomId).name,
      amount: money(0),
    };
    sold.set(productId, { ...former, qty: cents(former.qty + qty), amount: money(former.amount.amount + total) });
  }
  const top = (value: (one: CaisseTopProduct) => number) =>
    [...sold.values()].sort((a, b) => value(b) - value(a)).slice(0, TOP);
  return {
    configId: register.id,
    date,
    orders: paid.length,
    sales: money(sales),
    average: paid.length ? money(sales / paid.length) : null,
    discounts: { amount: money(saved), lines: discounted.length },
    refunds: { amount: money(sum(refunds, totalOf)), orders: refunds.length },
    hours: hours.map((hour) => {
      const then = paid.filter((order) => hourOf(order.date) === hour);
      return { hour, orders: then.length, amount: money(sum(then, totalOf)) };
    }),
    truncated: paid.length > MOST_TICKETS,
    payments: paymentsOf(space, register, paid),
    topByAmount: top(({ amount }) => amount.amount),
    topByQty: top(({ qty }) => qty),
    cashControl: register.cashControl,
    sessions: sessions(space)
      .where(({ configId, startAt, stopAt }) => {
        const [from, to] = [dayOf(startAt), stopAt ? dayOf(stopAt) : day()];
        return configId === register.id && from <= date && date <= to;
      })
      .map((session) => {
        const { id, name, userName, state, startAt, stopAt, difference, expectedCash, countedCash } = sessionOf(
          call,
          session,
        );
        return { id, name, userName, state, startAt, stopAt, difference, expectedCash, countedCash };
      }),
  };
}
