import { Text } from "react-native";
import { localStore } from "@/core/localStore";
import { newId } from "@/offline/connectivity";
import type { OutboxItem } from "@/offline/outbox/records";
import { createRecords, queueKey } from "@/offline/outbox/storage";
import { CACHE_BUDGET, queryClient, queryStore } from "@/offline/queryClient";
import { pin } from "@/offline/queryStore/pinned";

const listOf = <Row,>(count: number, row: (index: number) => Row) => Array.from({ length: count }, (_, at) => row(at));
const products = (count: number) =>
  listOf(count, (id) => ({ id, name: `Amoxicilline 500 mg n° ${id}`, price: id / 4, uom: "boîte" }));

/** As after a week of work: tills, products and customers for offline use, and hundreds of lists and records. */
async function fillCache(share: number): Promise<void> {
  const leave = queryStore.subscribe(queryClient);
  const now = Date.now();
  for (const name of ["till", "other till", "products", "customers"])
    pin(queryClient, ["erp", "lac", name], products(15_000 * share), now);
  for (let at = 0; queryStore.totalSize < (CACHE_BUDGET - 100_000) * share; at++) {
    queryClient.setQueryData(["erp", "lac", at], products(at % 4 ? 50 : 400), { updatedAt: now - at });
    if (at % 50 === 0) await queryStore.flush(queryClient.getQueryCache());
  }
  leave();
}

/** The longest time for which nothing else could run, in milliseconds. */
async function longestHold(work: () => Promise<unknown>): Promise<number> {
  let longest = 0;
  let last = performance.now();
  const look = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  };
  const timer = setInterval(look);
  await work();
  look();
  clearInterval(timer);
  return longest;
}

/** Sales without a network, as many as a till may keep, and other writes. */
const write = (at: number): OutboxItem => ({
  id: newId(),
  label: `Envoi ${at}`,
  method: "POST",
  path: "/erp/pharmacie-du-lac/caisse/configs/1/offline-sales",
  body: at < 300 ? { lines: products(4), paid: 12.5, soldAt: "2026-01-01T08:00:00.000Z" } : { name: `Client ${at}` },
  createdAt: at,
  attempts: 0,
  serverFailures: 0,
  nextAttemptAt: 0,
  invalidate: [["erp", "pharmacie-du-lac", "caisse"]],
});
const records = createRecords(localStore, Date.now);
const store = (pending: OutboxItem[]) => records.put(queueKey("ana"), { pending, failed: [], lastSyncAt: null });

/** Milliseconds until one more write is stored beside so many others. */
async function storeQueue(length: number): Promise<number> {
  const pending = listOf(length, write);
  await store(pending);
  const startedAt = performance.now();
  await store([...pending, write(length)]);
  return performance.now() - startedAt;
}

const readCache = () => longestHold(() => queryStore.restore(queryClient, ""));
Object.assign(globalThis, { bench: { fillCache, readCache, storeQueue } });

export default function OfflinePage() {
  return <Text>Tembra</Text>;
}
