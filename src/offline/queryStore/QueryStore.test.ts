import { QueryClient, type QueryKey, QueryObserver } from "@tanstack/react-query";
import { files } from "@/core/device/files";
import { entryId, utf8Length } from "./entryId";
import { type EntryStore, fileEntryStore } from "./entryStore";
import { pin } from "./pinned";
import { QueryStore, type QueryStoreOptions } from "./QueryStore";

jest.mock("@/core/device/files", () => {
  const disk = new Map<string, string>();
  const below = (path: string) => [...disk.keys()].filter((name) => name === path || name.startsWith(`${path}/`));
  let ticks = 0;
  const times = new Map<string, number>();
  return {
    files: {
      write: async (path: string, text: string) => void (disk.set(path, text), times.set(path, ++ticks)),
      read: async (path: string) => disk.get(path) ?? null,
      remove: async (path: string) => below(path).forEach((name) => disk.delete(name)),
      list: async (folder: string) =>
        below(folder).map((path) => ({
          name: path.slice(folder.length + 1),
          size: Buffer.byteLength(disk.get(path)!),
          modifiedAt: times.get(path)!,
        })),
    },
  };
});

const NOW = Date.now();
const DAY = 86_400_000;
const stored = async () => (await fileEntryStore().list()).map(({ id }) => id).sort();
const idOf = (key: QueryKey, pinned = false) => entryId(JSON.stringify(key), pinned);
const text = (bytes: number) => "x".repeat(bytes);

/** One run of the app, for one person. */
async function aRun(person = "ana", options: Partial<QueryStoreOptions> = {}) {
  const warnings: string[] = [];
  const store = new QueryStore({
    store: fileEntryStore(),
    maxAge: 7 * DAY,
    budget: 100_000,
    pinnedBudget: 50_000,
    shouldPersist: () => true,
    warn: (warning) => warnings.push(warning),
    ...options,
  });
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Number.POSITIVE_INFINITY } } });
  await store.restore(client, person, NOW);
  const stop = store.subscribe(client);
  const write = () => store.flush(client.getQueryCache());
  return { store, client, stop, write, warnings };
}

beforeEach(() => files.remove("tembra-cache"));

test("ids and byte counts are those that older versions wrote", () => {
  expect(entryId("abc")).toBe("q186f8ts8naasssnt5s0ng");
  expect(entryId("abc", true)).toBe("p186f8ts8naasssnt5s0ng");
  expect(["é", "€", "😀", "\ud83d"].map(utf8Length)).toEqual([2, 3, 4, 3]);
});

test("the next run shows what was read, but never to another person", async () => {
  const first = await aRun();
  first.client.setQueryData(["sales"], { total: 12 }, { updatedAt: NOW - 7 * DAY });
  first.client.setQueryData(["old"], 1, { updatedAt: NOW - 7 * DAY - 1 });
  first.client.setQueryData(["just read"], 1, { updatedAt: NOW - 29_000 });
  first.client.setQueryData(["clock ahead"], 1, { updatedAt: NOW + 300 * DAY });
  await first.write();
  first.stop();

  const second = await aRun();
  expect(second.client.getQueryData(["sales"])).toEqual({ total: 12 });
  expect(second.client.getQueryData(["old"])).toBeUndefined();
  const isAskedAgain = (key: string) => second.client.getQueryState([key])?.isInvalidated;
  expect(["sales", "just read"].map(isAskedAgain)).toEqual([false, true]);
  expect(second.client.getQueryState(["clock ahead"])).toMatchObject({ data: 1, dataUpdatedAt: NOW });
  second.stop();

  const other = await aRun("bob");
  expect(other.client.getQueryCache().getAll()).toEqual([]);
  expect(await stored()).toEqual([]);
  expect(other.warnings).toEqual([]);
});

test("a write that the app's end cut short leaves the former text", async () => {
  const first = await aRun();
  first.client.setQueryData(["sales"], "former", { updatedAt: NOW });
  await first.write();
  await files.write(`tembra-cache/${idOf(["sales"])}.tmp`, '{"buster":"ana","queryHa');
  await files.write("tembra-cache/qbroken.json", '{"buster":"ana","queryHa');

  const second = await aRun();
  expect(second.client.getQueryData(["sales"])).toBe("former");
  expect((await files.list("tembra-cache")).map(({ name }) => name)).toEqual([`${idOf(["sales"])}.json`]);
  expect(second.warnings).toEqual(["[cache] relecture : 1 entrée(s) illisible(s) retirée(s)"]);
});

test("a failed refresh keeps the stored copy; a change that keeps the data's age is stored too", async () => {
  const { client, write } = await aRun();
  client.setQueryData(["todo"], "open", { updatedAt: NOW });
  await write();
  await client
    .fetchQuery({ queryKey: ["todo"], queryFn: () => Promise.reject(new Error()), retry: false })
    .catch(() => {});
  await write();
  expect((await aRun()).client.getQueryData(["todo"])).toBe("open");

  client.setQueryData(["todo"], "done", { updatedAt: NOW });
  await write();
  expect((await aRun()).client.getQueryData(["todo"])).toBe("done");
});

test("over the budget the oldest goes, pinned data last", async () => {
  const { client, store, write } = await aRun();
  pin(client, ["till"], text(40_000), NOW - 5000);
  for (const age of [4, 3, 2, 1]) client.setQueryData([age], text(25_000), { updatedAt: NOW - age });
  await write();
  expect(await stored()).toEqual([idOf(["till"], true), idOf([2]), idOf([1])].sort());
  expect(client.getQueryData([4])).toBeUndefined();
  expect(store.totalSize).toBeLessThanOrEqual(100_000);

  // the next version allows less: of two pinned entries the newer one stays
  pin(client, ["customers"], text(8000), NOW);
  await write();
  const next = await aRun("ana", { pinnedBudget: 45_000, budget: 40_000 });
  expect(await stored()).toEqual([idOf(["customers"], true), idOf([1])].sort());
  expect(next.warnings).toEqual(["[cache] relecture : 2 entrée(s) hors budget retirée(s)"]);
});

test("what was just read again isn't taken for old before it is written", async () => {
  const { client, write } = await aRun();
  pin(client, ["till"], text(20_000), NOW - 9000);
  pin(client, ["customers"], text(20_000), NOW - 5000);
  await write();
  pin(client, ["products"], text(20_000), NOW);
  pin(client, ["till"], text(20_001), NOW);
  await write();
  expect(await stored()).toEqual([idOf(["till"], true), idOf(["products"], true)].sort());
});

test("what was typed stays, however old, where catalogues need the room", async () => {
  const first = await aRun();
  const screen = { queryKey: ["draft"], enabled: false, meta: { pinned: true, typed: true } };
  const unfollow = new QueryObserver(first.client, screen).subscribe(() => {});
  first.client.setQueryData(["draft"], { 1: 12 }, { updatedAt: NOW - DAY });
  await first.write();
  unfollow();
  first.stop();

  const { client, write } = await aRun();
  for (const name of ["till", "customers", "products"]) pin(client, [name], text(24_000), NOW);
  await write();
  expect(client.getQueryData(["draft"])).toEqual({ 1: 12 });
  expect(await stored()).toContain(idOf(["draft"], true));
});

test("a pin outlives a restart and the options of the screen that reads it", async () => {
  const first = await aRun();
  first.client.setQueryData(["till"], 1, { updatedAt: NOW });
  await first.write();
  pin(first.client, ["till"], 2, NOW);
  await first.write();
  first.stop();

  const { client, write } = await aRun();
  const unfollow = new QueryObserver(client, { queryKey: ["till"], enabled: false }).subscribe(() => {});
  client.setQueryData(["till"], 3, { updatedAt: NOW + 1 });
  await write();
  unfollow();
  expect(await stored()).toEqual([idOf(["till"], true)]);
});

describe("a phone that is slow or full", () => {
  const on = (changes: Partial<EntryStore>) => ({ store: { ...fileEntryStore(), ...changes } });

  test("what is being written when the session ends leaves nothing", async () => {
    let land = () => {};
    const landing = new Promise<void>((resolve) => (land = resolve));
    const write = (id: string, content: string) => landing.then(() => fileEntryStore().write(id, content));
    const run = await aRun("ana", on({ write }));
    run.client.setQueryData(["sales"], 1);
    const writing = run.write();
    const cleared = run.store.clear();
    land();
    await Promise.all([writing, cleared]);
    expect(await stored()).toEqual([]);
    expect(run.warnings).toEqual([]);
  });

  test("a restore that the session's end overtakes shows nothing", async () => {
    const first = await aRun();
    first.client.setQueryData(["sales"], 1);
    await first.write();
    const late = new QueryStore({ ...first.store.options });
    const client = new QueryClient();
    const restoring = late.restore(client, "ana");
    late.close();
    await restoring;
    expect(client.getQueryCache().getAll()).toEqual([]);
  });

  test("a refused write makes room and tries again; the former copies stay otherwise", async () => {
    let room = 60_000;
    const write = async (id: string, content: string) => {
      const used = (await fileEntryStore().list()).reduce((sum, { size }) => sum + size, 0);
      if (used + content.length > room) throw new Error("ENOSPC");
      await fileEntryStore().write(id, content);
    };
    const run = await aRun("ana", on({ write }));
    for (const age of [3, 2]) run.client.setQueryData([age], text(28_000), { updatedAt: NOW - age });
    run.client.setQueryData([1], text(25_000), { updatedAt: NOW });
    await run.write();
    expect(await stored()).toEqual([idOf([2]), idOf([1])].sort());
    room = 0;
    run.client.setQueryData([1], "small", { updatedAt: NOW + 1 });
    await run.write();
    expect(run.warnings).toEqual(["[cache] écriture : stockage plein, entrée non gardée"]);
    expect(await stored()).toContain(idOf([1]));
  });
});

test("a copy that is read in several goes, by number or by size, comes back whole", async () => {
  const budgets = { budget: 5_000_000 };
  const sizes = [1_200_000, 600_000, 600_000, ...Array<number>(120).fill(10)];
  const first = await aRun("ana", budgets);
  for (const [at, size] of sizes.entries()) first.client.setQueryData([at], text(size), { updatedAt: NOW });
  await first.write();
  first.stop();

  const { client, stop } = await aRun("ana", budgets);
  expect(sizes.map((_, at) => client.getQueryData<string>([at])?.length)).toEqual(sizes);
  stop();
});
