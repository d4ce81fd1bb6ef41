// The till as phones ask for it.
import {
  type CaisseFloorPlan,
  type CaissePreview,
  caisseAllOrdersQuerySchema,
  caisseCloseSessionSchema,
  caisseDayQuerySchema,
  caisseOpenSessionSchema,
  caisseOrderSchema,
  caisseOrdersQuerySchema,
  caissePreviewSchema,
  caisseSessionsQuerySchema,
} from "../../src/contract/caisse";
import { erpListQuerySchema } from "../../src/contract/fields";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by, type ListRules, latest, pageOf } from "../lists";
import { moneyIn, sum } from "../money";
import { pdf } from "../pdf";
import type { Space } from "../people";
import { refuse } from "../refusals";
import { del, FileAnswer, get, post, type Route, type SpaceCall } from "../routes";
import { articleRoutes } from "./caisseArticles";
import { offlineSales } from "./caisseOffline";
import {
  checkLines,
  isPaid,
  type Order,
  openSession,
  orderOf,
  orderRow,
  orders,
  registerOf,
  submit,
  totalOf,
  totalsOf,
} from "./caisseOrders";
import {
  catalogOf,
  configOf,
  floors,
  passes,
  places,
  type Register,
  registers,
  type Session,
  sessions,
} from "./caisseRegisters";
import { fillTill } from "./caisseSamples";
import { close, dayBoard, open, sessionOf, sessionRow } from "./caisseSessions";
import { type Contact, contacts, soughtIn } from "./contacts";

const registerIn = ({ space, params }: SpaceCall) => registers(space).get(Number(params.id));
const sessionIn = ({ space, params }: SpaceCall) => sessions(space).get(Number(params.id));
const orderIn = ({ space, params }: SpaceCall) => orders(space).get(Number(params.id));

const orderRules = (space: Space): ListRules<Order> => ({
  search: ({ name, reference, partnerId }) => [name, reference, contacts(space).find(partnerId)?.name],
  filters: { paid: isPaid, draft: ({ state }) => state === "draft" },
  sorts: { date_desc: latest(({ date, id }) => `${date} ${String(id).padStart(9, "0")}`) },
});
const sessionRules = (space: Space): ListRules<Session> => ({
  search: ({ name, userName, configId }) => [name, userName, registers(space).get(configId).name],
  filters: { open: ({ state }) => state !== "closed", closed: ({ state }) => state === "closed" },
  sorts: { date_desc: latest(({ startAt, id }) => `${startAt} ${String(id).padStart(9, "0")}`) },
});
const customerRules: ListRules<Contact> = {
  search: soughtIn,
  sorts: { name: by(({ name }) => name) },
};

function floorPlan(space: Space, register: Register): CaisseFloorPlan {
  const own = floors(space).where(({ configId }) => configId === register.id);
  const tables = places(space).where(({ floorId }) => own.some(({ id }) => id === floorId));
  return {
    floors: own.map(({ id, name }) => ({ id, name })),
    tables: tables.map(({ id, name, floorId, seats }) => {
      const kept = orders(space).where(({ state, tableId }) => state === "draft" && tableId === id);
      return {
        ...{ id, name, floorId, seats },
        orders: kept.length,
        orderIds: kept.map((order) => order.id),
        amount: moneyIn(space, sum(kept, totalOf)),
        guests: sum(kept, ({ customerCount }) => customerCount),
        since: kept.map(({ date }) => date).sort()[0] ?? null,
      };
    }),
  };
}

/** In the till's answers a member that may be null may also be absent: here it always is. */
function withoutNulls(answer: unknown): unknown {
  if (Array.isArray(answer)) return answer.map(withoutNulls);
  if (!answer || typeof answer !== "object" || answer instanceof FileAnswer) return answer;
  const members = Object.entries(answer).filter(([, member]) => member !== null);
  return Object.fromEntries(members.map(([name, member]) => [name, withoutNulls(member)]));
}
const leanly = (route: Route): Route => ({
  ...route,
  run: (input, call) => withoutNulls(route.run(input, call)),
});

export const caisseDomain: Domain = {
  slug: "caisse",
  app: "point-de-vente",
  offline: { pos_order: offlineSales },
  routes: [
    get("caisse/configs", null, (_, { space, user }) =>
      registers(space)
        .all()
        .map((register) => configOf(space, register, user)),
    ),
    get("caisse/configs/:id", null, (_, call) => configOf(call.space, registerIn(call), call.user)),
    get("caisse/configs/:id/catalog", null, (_, call) => catalogOf(call.space, registerIn(call))),
    get("caisse/configs/:id/floors", null, (_, call) => floorPlan(call.space, registerIn(call))),
    get("caisse/configs/:id/day", caisseDayQuerySchema, ({ date = day() }, call) =>
      dayBoard(registerIn(call), date, call),
    ),
    post(
      "caisse/configs/:id/session",
      caisseOpenSessionSchema,
      ({ openingCash, notes }, call) => sessionOf(call, open(registerIn(call), openingCash, notes, call)),
      { right: "pay" },
    ),
    ...articleRoutes,

    get("caisse/sessions", caisseSessionsQuerySchema, (query, { space }) => {
      const listed = sessions(space).where(({ configId }) => !query.config || configId === query.config);
      return pageOf(listed, query, sessionRules(space), (session) => sessionRow(space, session));
    }),
    get("caisse/sessions/:id", null, (_, call) => sessionOf(call, sessionIn(call))),
    get("caisse/sessions/:id/orders", caisseOrdersQuerySchema, (query, call) => {
      const { space } = call;
      const { id } = sessionIn(call);
      const listed = orders(space).where(({ sessionId }) => sessionId === id);
      return pageOf(listed, query, orderRules(space), (order) => orderRow(space, order));
    }),
    post(
      "caisse/sessions/:id/close",
      caisseCloseSessionSchema,
      (body, call) => sessionOf(call, close(sessionIn(call), body, call)),
      { right: "pay" },
    ),
    post(
      "caisse/sessions/:id/pass",
      null,
      (_, call) => {
        const { space, user } = call;
        const { id, configId } = openSession(space, sessionIn(call).id);
        if (!registers(space).get(configId).offline) refuse("caisse_session_not_open");
        // Each phone counts its tickets from 1: two of one person would give out the same references.
        const login = passes(space).where(({ sessionId }) => sessionId === id).length + 1;
        passes(space).add({ sessionId: id, login, person: user.login });
        return { sessionId: id, login };
      },
      { isKeyless: true, right: "offlinePay" },
    ),

    get("caisse/orders", caisseAllOrdersQuerySchema, (query, { space }) => {
      const listed = orders(space).where((order) => !query.config || registerOf(space, order).id === query.config);
      return pageOf(listed, query, orderRules(space), (order) => orderRow(space, order));
    }),
    get("caisse/orders/:id", null, (_, call) => orderOf(call.space, orderIn(call))),
    get("caisse/orders/:id/ticket", null, (_, call) => {
      const { reference, company, lines, total } = orderOf(call.space, orderIn(call));
      const rows = lines.map(({ qty, name, total: { amount } }) => `${qty} × ${name}   ${amount}`);
      return new FileAnswer(
        pdf(company.name, reference ?? "", ...rows, `Total ${total.amount} ${total.currency}`),
        "application/pdf",
      );
    }),
    post(
      "caisse/orders/preview",
      caissePreviewSchema,
      ({ configId, lines, orderId }, { space, user }): CaissePreview => {
        const register = registers(space).get(configId);
        checkLines(space, register, user, lines, orders(space).find(orderId ?? 0));
        const { total, due } = totalsOf(space, register, lines);
        return { total: moneyIn(space, total), dueCash: moneyIn(space, due), dueOther: moneyIn(space, total) };
      },
      { isKeyless: true },
    ),
    post("caisse/orders", caisseOrderSchema, submit, { right: "pay" }),
    del(
      "caisse/orders/:id",
      null,
      (_, call) => {
        const order = orderIn(call);
        if (order.state !== "draft") refuse("caisse_order_not_draft");
        orders(call.space).change(order, { state: "cancel" });
      },
      { right: "pay" },
    ),

    get("caisse/customers", erpListQuerySchema, (query, { space }) => {
      const customers = contacts(space).where(({ customer, id }) => customer && id > 1);
      return pageOf(customers, { ...query, sort: "name" }, customerRules, ({ id, name, phone, mobile, city }) => {
        return { id, name, phone: mobile || phone || null, city: city || null };
      });
    }),
  ].map(leanly),
  acts: {
    /** Another cashier closes the register meanwhile. */
    "close-session": ({ id }: { id: number }, space) =>
      sessions(space).change(sessions(space).get(id), { state: "closed", stopAt: new Date().toISOString() }),
    "set-register": ({ id, changes }: { id: number; changes: Partial<Register> }, space) =>
      registers(space).change(registers(space).get(id), changes),
  },
  sample: fillTill,
};
