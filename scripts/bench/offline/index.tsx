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

/** As after a week of work: tills, products and customers for offline use, and many lists and records. */
async function fillCache() {
  await queryStore.clear();
  const leave = queryStore.subscribe(queryClient);
  const now = Date.now();
  for (const name of ["till", "other till", "products", "customers"])
    pin(queryClient, ["erp", "lac", name], products(15_000), now);
  for (let at = 0; queryStore.totalSize < CACHE_BUDGET - 100_000; at++) {
    queryClient.setQueryData(["erp", "lac", at], products(at % 4 ? 50 : 400), { updatedAt: now - at });
    if (at % 50 === 0) await queryStore.flush(queryClient.getQueryCache());
  }
  leave();
  return [queryStore.size, queryStore.totalSize];
}
const restoreCache = () => queryStore.restore(queryClient, "");

/** Sales that wait for the network, five lines each. */
const sale = (at: number): OutboxItem => ({
  id: newId(),
  kind: "caisse_sale",
  label: `Vente ${at}`,
  method: "POST",
  path: "/erp/lac/caisse/configs/1/offline-sales",
  body: { lines: products(5), payments: [{ methodId: 1, amount: 12.5 }], soldAt: "2026-01-01T08:00:00.000Z" },
  createdAt: at,
  attempts: 0,
  serverFailures: 0,
  nextAttemptAt: 0,
  invalidate: [["erp", "lac", "caisse"]],
});
const records = createRecords(localStore, Date.now);
const store = (pending: OutboxItem[]) => records.put(queueKey("ana"), { pending, failed: [], lastSyncAt: null });
async function changeQueue(length = 500) {
  const pending = listOf(length, sale);
  await store(pending);
  const startedAt = performance.now();
  await store([...pending, sale(length)]);
  return performance.now() - startedAt;
}

Object.assign(globalThis, { queryStore, fillCache, restoreCache, changeQueue });

export default function OfflinePage() {
  return <Text>Tembra</Text>;
}
