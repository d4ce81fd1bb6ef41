import { openDatabaseAsync, type SQLiteDatabase } from "expo-sqlite";

const SCHEMA = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = FULL;
  CREATE TABLE IF NOT EXISTS kv (key TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL)`;

let database: Promise<SQLiteDatabase> | undefined;
const open = () =>
  (database ??= openDatabaseAsync("tembra.db")
    .then(async (opened) => {
      await opened.execAsync(SCHEMA);
      return opened;
    })
    .catch((failure) => {
      database = undefined; // the next call tries again
      throw failure;
    }));

/**
 * The phone's key-value store: what was set is on the disk before the call completes.
 * Writes of one key that aren't awaited may land in either order.
 */
export const kv = {
  async get(key: string): Promise<string | null> {
    const row = await (await open()).getFirstAsync<{ value: string }>("SELECT value FROM kv WHERE key = ?", key);
    return row?.value ?? null;
  },
  async set(key: string, value: string): Promise<void> {
    const sql = "INSERT INTO kv VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value";
    await (await open()).runAsync(sql, key, value);
  },
  async remove(key: string): Promise<void> {
    await (await open()).runAsync("DELETE FROM kv WHERE key = ?", key);
  },
  async keys(prefix = ""): Promise<string[]> {
    const sql = "SELECT key FROM kv WHERE substr(key, 1, length(?1)) = ?1";
    return (await (await open()).getAllAsync<{ key: string }>(sql, prefix)).map(({ key }) => key);
  },
  async removeByPrefix(prefix: string): Promise<void> {
    await (await open()).runAsync("DELETE FROM kv WHERE substr(key, 1, length(?1)) = ?1", prefix);
  },
};
