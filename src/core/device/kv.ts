import { openDatabaseAsync, type SQLiteDatabase } from "expo-sqlite";
import { files } from "./files";

const NAME = "tembra.db";
const SCHEMA = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = FULL;
  CREATE TABLE IF NOT EXISTS kv (key TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL)`;

const GET = "SELECT value FROM kv WHERE key = ?";
const SET = "INSERT INTO kv VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value";
const DAMAGED = /file is not a database|database disk image is malformed/;

async function open(): Promise<SQLiteDatabase> {
  const opened = await openDatabaseAsync(NAME);
  return opened.execAsync(SCHEMA).then(
    () => opened,
    (failure) => renewed(opened, failure),
  );
}

/** Takes the place of a damaged database, with all that can still be read of it. Any other failure is thrown again. */
async function renewed(damaged: SQLiteDatabase, failure: unknown): Promise<SQLiteDatabase> {
  if (!DAMAGED.test(String(failure))) throw failure;
  console.warn(`[stockage] base mise de côté : ${failure}`);
  const readable: [key: string, value: string][] = [];
  for (const { key } of await damaged.getAllAsync<{ key: string }>("SELECT key FROM kv").catch(() => [])) {
    const row = await damaged.getFirstAsync<{ value: string }>(GET, key).catch(() => null);
    if (row) readable.push([key, row.value]);
  }
  await damaged.closeAsync();
  for (const end of ["-shm", "-wal", ""]) {
    const path = `SQLite/${NAME}${end}`;
    const uri = files.uriOf(path);
    if (await files.exists(uri)) await files.copy(uri, `SQLite/damaged-${NAME}${end}`);
    await files.remove(path);
  }
  const opened = await openDatabaseAsync(NAME);
  await opened.execAsync(SCHEMA);
  for (const row of readable) await opened.runAsync(SET, ...row);
  return opened;
}

let database: Promise<SQLiteDatabase> | undefined;
function hold(opening: Promise<SQLiteDatabase>): Promise<SQLiteDatabase> {
  database = opening.catch((failure) => {
    database = undefined; // the next call tries again
    throw failure;
  });
  return database;
}

/** One request. That the database is damaged may show only when a certain key is read. */
async function run<T>(request: (opened: SQLiteDatabase) => Promise<T>): Promise<T> {
  const mine = database ?? hold(open());
  const opened = await mine;
  try {
    return await request(opened);
  } catch (failure) {
    if (!DAMAGED.test(String(failure))) throw failure;
    if (database === mine) hold(renewed(opened, failure));
  }
  return request(await (database ?? hold(open())));
}

/**
 * The phone's key-value store: what was set is on the disk before the call completes.
 * Writes of one key that aren't awaited may land in either order.
 */
export const kv = {
  get: (key: string): Promise<string | null> =>
    run(async (opened) => (await opened.getFirstAsync<{ value: string }>(GET, key))?.value ?? null),
  set: (key: string, value: string): Promise<void> =>
    run(async (opened) => void (await opened.runAsync(SET, key, value))),
  remove: (key: string): Promise<void> =>
    run(async (opened) => void (await opened.runAsync("DELETE FROM kv WHERE key = ?", key))),
  keys: (prefix = ""): Promise<string[]> =>
    run(async (opened) => {
      const sql = "SELECT key FROM kv WHERE substr(key, 1, length(?1)) = ?1";
      return (await opened.getAllAsync<{ key: string }>(sql, prefix)).map(({ key }) => key);
    }),
  removeByPrefix: (prefix: string): Promise<void> =>
    run(async (opened) => void (await opened.runAsync("DELETE FROM kv WHERE substr(key, 1, length(?1)) = ?1", prefix))),
};
