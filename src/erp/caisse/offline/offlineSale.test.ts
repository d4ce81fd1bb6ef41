import type { CaisseCatalog } from "@/contract/caisse";
import { caisseOfflineOrderSchema } from "@/contract/caisseOffline";
import { kv } from "@/core/device/kv";
import { localStore } from "@/core/localStore";
import { queryClient } from "@/offline/queryClient";
import { EMPTY_CART } from "../cart/cart";
import { buildOfflineSale, nextTicketSeq, offlineOrdersPath } from "./offlineSale";
import { type OfflineSaleContext, offlineSaleCheck, type PendingOfflineSale } from "./offlineSaleCheck";
import { offlineTicketKey } from "./offlineTicket";

const mockOutbox = { pending: [] as object[], failed: [] };
jest.mock("@/offline/outbox/phoneOutbox", () => ({ getOutbox: () => mockOutbox }));

const HOUR = 3_600_000;
const now = Date.parse("2026-03-02T12:00:00Z");
const at = (age: number) => new Date(now - age).toISOString();
const catalog = {
  fetchedAt: at(HOUR),
  currency: "USD",
  currencyRounding: 0.01,
  taxRounding: "round_per_line",
  taxIncluded: true,
  cashRounding: null,
  rate: { cdfPerUsd: 2800, date: "2026-03-02" },
  taxes: [],
  products: [
    { id: 1, price: { amount: 100, currency: "USD" }, unitPrice: 100, taxIds: [], offlineSellable: true, sig: "s1" },
    { id: 2, price: { amount: 1, currency: "USD" }, unitPrice: 1, taxIds: [], offlineSellable: false, sig: "s2" },
  ],
} as unknown as CaisseCatalog;
const aLine = { key: "l1", productId: 1, name: "Savon", price: 100, qty: 1 };
const cart = { ...EMPTY_CART, lines: [aLine] };
const sale: PendingOfflineSale = {
  ...{ id: "k", sessionId: 7, soldAt: now - HOUR, total: 1, currency: "USD", cdfPerUsd: null },
};
const context: OfflineSaleContext = {
  enabled: true,
  session: { id: 7, name: "", state: "opened", userName: "", startAt: null },
  pass: { sessionId: 7, login: 3 },
  catalog,
  pending: [],
  now,
};
const waiting = (count: number, changes: Partial<PendingOfflineSale> = {}) =>
  Array(count).fill({ ...sale, ...changes });

test.each<[string | undefined, Partial<OfflineSaleContext>, Partial<typeof cart>?]>([
  [undefined, {}],
  ["disabled", { enabled: false, catalog: undefined }],
  ["session", { session: null }],
  ["session", { session: { ...context.session!, state: "closing_control" } }],
  ["no_pass", { pass: { sessionId: 6, login: 3 } }],
  ["no_catalog", { catalog: undefined }],
  ["clock", { phone: now - 300_001 }],
  [undefined, { phone: now - 300_000 }],
  ["clock", { catalog: { ...catalog, fetchedAt: at(-300_001) } }],
  ["catalog_stale", { catalog: { ...catalog, fetchedAt: "?" } }],
  ["catalog_stale", { catalog: { ...catalog, fetchedAt: at(72 * HOUR + 1) } }, { tableId: 4 }],
  [undefined, { catalog: { ...catalog, fetchedAt: at(72 * HOUR) } }],
  ["table", {}, { tableId: 4 }],
  ["table", {}, { orderId: 4 }],
  ["too_many", { pending: waiting(300) }],
  [undefined, { pending: waiting(299) }],
  ["too_old", { pending: waiting(1, { soldAt: now - 72 * HOUR - 1, sessionId: 5 }) }],
  ["not_sellable", {}, { lines: [aLine, { ...aLine, productId: 2 }] }],
  [undefined, { pending: waiting(1, { total: 1900 }) }],
  ["too_much", { pending: waiting(1, { total: 1900.01 }) }],
  ["too_much", { pending: waiting(1, { total: 1901 * 2800, currency: "CDF", cdfPerUsd: 2800 }) }],
  [undefined, { pending: waiting(1, { total: 1e7, currency: "CDF" }) }],
])("%s: %j", (block, changes, cartChanges = {}) => {
  const verdict = offlineSaleCheck({ ...context, ...changes }, { ...cart, ...cartChanges });
  expect(verdict.ok ? undefined : verdict.block).toBe(block);
});

test("a sale carries the catalogue's signature only for a price that nobody typed in, and its ticket's number", () => {
  const lines = [aLine, { ...aLine, priceSet: true }, { ...aLine, price: 90, discount: 10 }];
  const verdict = offlineSaleCheck(context, { ...cart, lines });
  if (!verdict.ok) throw new Error(verdict.block);
  const { totals } = verdict;
  const cash = { methodId: 1, received: 300, change: 19 };
  const pass = { sessionId: 123456, login: 1000 };
  const rest = { clientKey: "k", configId: 1, catalog, cart: { ...cart, lines }, totals, cash, now };
  const body = buildOfflineSale({ ...rest, pass, seq: 10000 });
  expect(body.lines.map(({ sig, total }) => [sig, total])).toEqual([
    ["s1", 100],
    [null, 100],
    [null, 81],
  ]);
  expect(body).toMatchObject({ reference: "123456-1000-10000", total: 281, soldAt: "2026-03-02T12:00:00.000Z" });
  expect(buildOfflineSale({ ...rest, pass: { sessionId: 12, login: 3 }, seq: 4 }).reference).toBe("00012-003-0004");
});

test("a space without a rate in francs can read the sales of its phones", () => {
  const unrated = { ...catalog, rate: { date: "2026-03-02" } };
  const verdict = offlineSaleCheck({ ...context, catalog: unrated }, cart);
  if (!verdict.ok) throw new Error(verdict.block);
  const cash = { methodId: 1, received: 100, change: 0 };
  const about = { clientKey: "6b1f0c5e-5b0e-4a52-9c37-0d2c6c0b7a11", pass: { sessionId: 7, login: 3 }, seq: 1 };
  const body = buildOfflineSale({ ...about, configId: 1, catalog: unrated, cart, totals: verdict.totals, cash, now });
  expect(caisseOfflineOrderSchema.safeParse(body).error?.issues).toBeUndefined();
});

test("a phone that can't read the last ticket's number gives out none, not the first again", async () => {
  const next = () => nextTicketSeq("ana", "lac", 7, 3);
  expect([await next(), await next()]).toEqual([1, 2]);
  jest.spyOn(kv, "get").mockRejectedValueOnce(new Error("locked"));
  await expect(next()).rejects.toThrow("locked");
  expect(await next()).toBe(3);
});

test("a phone without room for the next number says so, and gives it out once there is some", async () => {
  const next = () => nextTicketSeq("ana", "lac", 9, 3);
  jest.spyOn(kv, "set").mockRejectedValueOnce(new Error("disk full"));
  await expect(next()).rejects.toMatchObject({ code: "outbox_not_saved" });
  expect(await next()).toBe(1);
});

test("a phone whose count is damaged goes on after the last ticket that it knows", async () => {
  const next = (login: number) => nextTicketSeq("ana", "lac", 8, login);
  const ticket = (key: string, reference: string) =>
    queryClient.setQueryData(offlineTicketKey("lac", key), { reference });
  ticket("k1", "00008-003-0009"); // sent, and gone from the outbox
  ticket("k2", "00008-004-0050"); // of another phone's count
  expect(await next(3)).toBe(10);
  const body = { reference: "00008-003-0011" };
  mockOutbox.pending = [{ kind: "caisse_sale", path: offlineOrdersPath("lac"), body }];
  await localStore.takeOut("tembra.caisse.seq.ana.lac.8.3");
  expect([await next(3), await next(3)]).toEqual([12, 13]);
});
