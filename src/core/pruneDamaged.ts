import { files } from "./device/files";
import { kv } from "./device/kv";
import { localStore } from "./localStore";

const FOUND = "tembra.damagedFound";
const MAX_AGE = 30 * 86_400_000;

/** Records and databases that were set aside as damaged hold customers' names: they go 30 days after a start first found them. */
export async function pruneDamaged(now = Date.now()): Promise<void> {
  const records = await kv.keys("tembra.damaged.");
  const databases = (await files.list("SQLite")).filter(({ name }) => name.startsWith("damaged-"));
  const found = [...records, ...databases.map(({ name }) => `SQLite/${name}`)];
  const before = await localStore.getJSON<Record<string, number>>(FOUND);
  if (!found.length && !before) return;
  const left: Record<string, number> = {};
  for (const name of found) {
    const since = before?.[name] ?? now;
    if (now - since <= MAX_AGE) left[name] = since;
    else await (records.includes(name) ? kv.remove(name) : files.remove(name));
  }
  await (Object.keys(left).length ? localStore.setJSON(FOUND, left) : localStore.remove(FOUND));
}
