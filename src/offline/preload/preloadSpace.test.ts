import { QueryClient, type QueryKey } from "@tanstack/react-query";
import { caisseKeys } from "@/contract/cacheKeys";
import { type ApiOptions, api } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { outboxKey } from "@/offline/outbox/phoneOutbox";
import { trimTo } from "./budget";
import { preloadKeys } from "./preloadKeys";
import { preloadSpace } from "./preloadSpace";
import { searchPreloadedCustomers } from "./searchPreloadedCustomers";

jest.mock("@/core/api", () => ({ api: jest.fn() }));
jest.mock("@/offline/outbox/phoneOutbox", () => ({ outboxKey: jest.fn() }));

type Row = { id: number; [member: string]: unknown };
/** What the space answers, by path below /erp/lac/. A number refuses with that status. */
let answers: Record<string, object | number>;
let rows: Record<string, Row[]>;
let asked: string[];
let during: (path: string) => void;

const rowsOf = (count: number, of: (id: number) => object = () => ({})) =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1, name: `n${index + 1}`, ...of(index + 1) }));

function pageOf(path: string) {
  const [, kind = "", query] = /^preload\/(\w+)\?(.*)/.exec(path) ?? [];
  const asked = new URLSearchParams(query);
  const left = rows[kind]?.filter(({ id }) => id > Number(asked.get("afterId")));
  const items = left?.slice(0, Number(asked.get("limit"))) ?? [];
  return left && { items, nextAfterId: items.length < left.length ? items.at(-1)!.id : null };
}

async function answer(address: string, { method = "GET", headers, onHeaders }: ApiOptions = {}) {
  const path = address.replace("/erp/lac/", "");
  const known = headers?.["If-None-Match"];
  asked.push(`${method === "GET" ? "" : `${method} `}${path}${known ? " if newer" : ""}`);
  during(path);
  const found = answers[path] ?? pageOf(path) ?? 404;
  if (typeof found === "number") throw new ApiError(found, "refused");
  const etag = `"${JSON.stringify(found).length}"`;
  onHeaders?.(new Headers({ etag }));
  if (known === etag) throw new ApiError(304, "error");
  return structuredClone(found);
}

const HOUR = 3_600_000;
const keys = preloadKeys("lac");
let client: QueryClient;
const held = <Data = unknown>(key: QueryKey) => client.getQueryData<Data>(key);
const run = (maxAge = 0, now = Date.now) => preloadSpace(client, "lac", { maxAge, now });

beforeEach(() => {
  client = new QueryClient({
    defaultOptions: { queries: { gcTime: Number.POSITIVE_INFINITY, staleTime: 30_000 } }, // as the app's own
  });
  asked = [];
  during = () => {};
  jest.mocked(api).mockImplementation(answer as typeof api);
  jest.mocked(outboxKey).mockReturnValue("ana");
  jest.spyOn(console, "warn").mockImplementation(() => {});
  const opened = { id: 7, state: "opened" };
  answers = {
    context: { apps: ["point-de-vente", "ventes", "facturation"], builtins: [], company: { currency: "USD" } },
    "caisse/configs": [
      { id: 1, session: opened, offline: { enabled: true } },
      { id: 2, session: opened, offline: null },
      { id: 3, session: opened, offline: { enabled: true } },
    ],
    "caisse/configs/1/catalog": { configId: 1, fetchedAt: "2025-01-01T00:00:00.000Z", products: [] },
    "caisse/configs/2/catalog": { configId: 2, fetchedAt: "2025-01-01T00:00:00.000Z", products: [] },
    "caisse/configs/3/catalog": 403,
    "caisse/sessions/7/pass": { sessionId: 7, login: 4 },
    "facturation/payment-journals": [{ id: 1, name: "Caisse" }],
  };
  rows = {
    customers: [{ id: 1, name: "Boulangerie Étoile", city: "Kinshasa" }, ...rowsOf(600).slice(1)],
    products: [
      { id: 1, name: "Savon" },
      { id: 2, name: "Épingle" },
      { id: 3, name: "Farine" },
    ],
    invoices: [
      { id: 1, dueDate: "2025-03-01" },
      { id: 2, dueDate: null },
      { id: 3, dueDate: "2025-01-15" },
    ],
  };
});
afterEach(() => {
  client.clear();
  jest.restoreAllMocks();
});

test("a space that was never opened can be worked in: everything lies where its screens look", async () => {
  let first: unknown[] = []; // the till can open long before the run ends
  during = (path) => {
    if (!path.startsWith("preload/products")) return;
    first = [keys.registers, caisseKeys.catalog("lac", 1), caisseKeys.pass("lac", 7)].map((key) => held(key));
  };
  expect(await run()).toBe("done");
  expect(first).toMatchObject([{ length: 3 }, { configId: 1 }, { sessionId: 7 }]);
  expect(held(caisseKeys.catalog("lac", 1))).toMatchObject({ configId: 1, etag: expect.any(String) });
  expect(held(caisseKeys.pass("lac", 7))).toEqual({ sessionId: 7, login: 4 });
  expect(held<{ items: Row[] }>(keys.products)).toMatchObject({ currency: "USD", truncated: false });
  expect(held<{ items: Row[] }>(keys.products)!.items.map(({ name }) => name)).toEqual(["Épingle", "Farine", "Savon"]);
  const [page] = held<{ pages: { items: Row[] }[] }>(keys.invoices)!.pages;
  expect(page!.items.map(({ id }) => id)).toEqual([3, 1, 2]);
  expect(client.getQueryCache().find({ queryKey: keys.customers })?.meta?.pinned).toBe(true);

  expect(searchPreloadedCustomers(client, "lac", " kin  etoile")).toEqual({
    items: [{ id: 1, name: "Boulangerie Étoile", phone: null, city: "Kinshasa" }],
    total: 1,
    offset: 0,
    limit: 40,
  });
  expect(searchPreloadedCustomers(client, "lac", "")).toMatchObject({ total: 600, items: { length: 40 } });
});

test("the next run fetches only what is newer", async () => {
  await run();
  const before = held<Row[]>(keys.customers);
  rows.customers!.push({ id: 601, name: "Nouveau", city: null });
  client.setQueryData(keys.products, (catalog: { items: Row[] }) => ({ ...catalog, items: catalog.items.slice(1) }));
  asked = [];
  const now = Date.now() + HOUR;
  expect(await run(2 * HOUR, () => now)).toBe("fresh");
  expect(await run(HOUR, () => now)).toBe("done");
  expect(asked).toEqual([
    "context",
    "caisse/configs",
    "caisse/configs/1/catalog if newer",
    "caisse/configs/2/catalog if newer",
    "caisse/configs/3/catalog",
    "preload/products?afterId=0&limit=500", // one of them is no longer on the phone
    "preload/customers?afterId=0&limit=500 if newer",
    "preload/customers?afterId=500&limit=500 if newer",
    "preload/invoices?afterId=0&limit=300 if newer",
    "facturation/payment-journals",
  ]);
  expect(held(keys.customers)).toEqual([...before!, { id: 601, name: "Nouveau", city: null }]);
  expect(held(caisseKeys.catalog("lac", 1))).toMatchObject({ fetchedAt: new Date(now).toISOString() });
});

test("only what the space's apps need is asked, and a refused part keeps its copy", async () => {
  await run();
  answers = { ...answers, context: { apps: ["ventes"], builtins: [], company: { currency: "CDF" } } };
  rows = {};
  asked = [];
  expect(await run()).toBe("done");
  expect(asked).toEqual(["context", "preload/products?afterId=0&limit=500 if newer"]);
  expect(held(keys.products)).toMatchObject({ currency: "USD", items: { length: 3 } });
});

const isBob = () => void jest.mocked(outboxKey).mockReturnValue("bob");
const isBobAt = (part: string) => (path: string) => path === part && isBob();
test.each<[string, () => unknown, string]>([
  ["the context is refused", () => (answers.context = 403), "failed"],
  ["somebody else signs in", () => (during = isBob), "abandoned"],
  ["somebody else signs in before the registers come", () => (during = isBobAt("caisse/configs")), "abandoned"],
  ["nobody is signed in", () => jest.mocked(outboxKey).mockReturnValue(null), "skipped"],
])("nothing is stored when %s", async (_, happens, outcome) => {
  happens();
  expect(await run()).toBe(outcome);
  expect(client.getQueryCache().getAll()).toEqual([]);
});

test("a request that is lost is asked again; a run that the network ends keeps what has come, and isn't complete", async () => {
  jest.spyOn(globalThis, "setTimeout").mockImplementation(((run: () => void) => void run()) as never); // no pause
  const journals = answers["facturation/payment-journals"]!;
  const lose = (times: number) => {
    let left = times;
    during = (path) => {
      if (path !== "facturation/payment-journals") return;
      answers[path] = left-- > 0 ? 503 : journals;
    };
  };
  lose(3);
  expect(await run()).toBe("failed");
  expect(held<{ items: Row[] }>(keys.products)!.items).toHaveLength(3);
  expect(held(keys.journals)).toBeUndefined();

  asked = [];
  lose(2);
  expect(await run(HOUR)).toBe("done");
  expect(asked.filter((path) => path.startsWith("preload/"))).toEqual([
    "preload/products?afterId=0&limit=500 if newer",
    "preload/customers?afterId=0&limit=500 if newer",
    "preload/customers?afterId=500&limit=500 if newer",
    "preload/invoices?afterId=0&limit=300 if newer",
  ]);
  expect(held(keys.journals)).toEqual(journals);
  expect(await run(HOUR)).toBe("fresh");
});

test("where the space is in trouble with one part, all others come, and the next run asks for it again", async () => {
  jest.spyOn(globalThis, "setTimeout").mockImplementation(((run: () => void) => void run()) as never); // no pause
  const sound = answers;
  answers = { ...sound, "caisse/configs/1/catalog": 500, "preload/products?afterId=0&limit=500": 500 };
  expect(await run()).toBe("failed");
  expect(held(caisseKeys.catalog("lac", 2))).toMatchObject({ configId: 2 });
  expect(held(keys.customers)).toHaveLength(600);
  expect(held(keys.journals)).toEqual(sound["facturation/payment-journals"]);
  answers = sound;
  expect(await run(HOUR)).toBe("done");
  expect(held(keys.products)).toMatchObject({ items: { length: 3 } });

  answers = { ...sound, "preload/products?afterId=0&limit=500": 408 }; // no answer of the space: the line is down
  asked = [];
  expect(await run()).toBe("failed");
  expect(asked.at(-1)).toMatch("preload/products");
});

test("what a run finds is as old as its beginning: a register that a screen opened meanwhile stays open", async () => {
  const begun = Date.now() + HOUR;
  let time = begun;
  during = () => (time += 1000);
  await run(0, () => time);
  const ageOf = (key: QueryKey) => client.getQueryState(key)!.dataUpdatedAt;
  expect(ageOf(keys.registers)).toBe(begun);
  // The first to make room for another space is what vouches for the rest; the last, what the till opens with.
  for (const key of [keys.products, keys.customers, keys.invoices, keys.journals]) {
    expect(ageOf(keys.state)).toBeLessThan(ageOf(key));
    expect(ageOf(key)).toBeLessThan(ageOf(keys.registers));
  }
});

test("what a screen read or a write changed meanwhile is newer, and stays", async () => {
  await run();
  rows.invoices![0]!.dueDate = "2025-06-01";
  const list = { pages: [{ items: rows.invoices!.slice(0, 1) }], pageParams: [0] };
  const registers = [{ id: 1, session: null }];
  during = (path) => {
    if (path === "caisse/configs") client.setQueryData(keys.registers, registers);
    if (path.startsWith("preload/invoices")) client.setQueryData(keys.invoices, list);
    if (path === "facturation/payment-journals") void client.invalidateQueries({ queryKey: keys.customers });
  };
  expect(await run()).toBe("done");
  expect([held(keys.registers), held(keys.invoices)]).toEqual([registers, list]);
  expect(client.getQueryState(keys.customers)?.isInvalidated).toBe(true);

  during = () => {};
  asked = [];
  await run();
  expect(asked).toContain("preload/invoices?afterId=0&limit=300");
  expect(held(keys.invoices)).toMatchObject({ pages: [{ total: 3 }] });
});

test("reading ends at the limit, and at a cursor that doesn't move", async () => {
  rows.products = rowsOf(2400);
  answers["preload/customers?afterId=0&limit=500"] = { items: rowsOf(2), nextAfterId: 0 };
  await run();
  expect(held(keys.products)).toMatchObject({ truncated: true, items: { length: 2000 } });
  expect(held(keys.customers)).toHaveLength(2);
});

test("customers give way to the budget before products do", async () => {
  rows.customers = rowsOf(3000, () => ({ city: "x".repeat(1000) }));
  rows.products = rowsOf(2000, () => ({ code: "x".repeat(2000) }));
  await run();
  expect(held<Row[]>(keys.customers)!.length).toBeGreaterThan(1000);
  expect(held<Row[]>(keys.customers)!.length).toBeLessThan(2000);
  expect(held(keys.products)).toMatchObject({ truncated: false, items: { length: 2000 } });

  expect(trimTo(rowsOf(10), 100, 0)).toMatchObject({ size: 100 });
  expect(trimTo(rowsOf(10), 100, 25)).toEqual({ items: rowsOf(7), size: 70 });
  expect(trimTo(rowsOf(10), 100, 100)).toEqual({ items: [], size: 0 });
});

test("callers share a run", async () => {
  expect(await Promise.all([run(), run(), run(HOUR)])).toEqual(["done", "done", "done"]);
  expect(asked.filter((path) => path === "context")).toHaveLength(1);
});
