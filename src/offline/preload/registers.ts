import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaisseConfig, OfflinePass } from "@/contract/caisse";
import { clockRead } from "@/core/serverClock";
import { freshFor } from "@/offline/queryClient";
import type { Attempt } from "./readSpace";
import { ask, tagged } from "./requests";
import type { Put } from "./storeSpace";

/**
 * The registers, what each sells, and the passes with which those that may sell offline. Each is stored as it comes: on a weak
 * line the run ends minutes later, or never.
 */
export async function readRegisters(client: QueryClient, space: string, now: () => number, attempt: Attempt, put: Put) {
  const till = `/erp/${encodeURIComponent(space)}/caisse`;
  const registers = await attempt(() => ask<CaisseConfig[]>(`${till}/configs`));
  put(caisseKeys.configs(space), registers);
  const catalogs: CaisseCatalog[] = [];
  const passes: OfflinePass[] = [];
  for (const { id, session, offline } of registers ?? []) {
    const catalog = await attempt(() =>
      // However fresh: what keeps an older age than its run would be the first to make room for others.
      client.fetchQuery({ ...catalogRead(client, space, id, now), staleTime: freshFor(0), networkMode: "always" }),
    );
    if (!catalog) continue;
    catalogs.push(catalog);
    if (!offline?.enabled || session?.state !== "opened") continue;
    const pass =
      client.getQueryData<OfflinePass>(caisseKeys.pass(space, session.id)) ??
      (await attempt(() => ask<OfflinePass>(`${till}/sessions/${session.id}/pass`, { method: "POST" })));
    put(caisseKeys.pass(space, session.id), pass);
    if (pass) passes.push(pass);
  }
  return { registers, catalogs, passes };
}

/**
 * What a register sells. Its screens and the fetch ahead share a request that is under way, and an unchanged catalogue isn't
 * sent again. Always an answer of now: offline sales measure its age from its `fetchedAt`.
 */
export const catalogRead = (client: QueryClient, space: string, register: number, now = Date.now) => ({
  queryKey: caisseKeys.catalog(space, register) as QueryKey,
  async queryFn(): Promise<CaisseCatalog> {
    const held = client.getQueryData<CaisseCatalog>(caisseKeys.catalog(space, register));
    const path = `/erp/${encodeURIComponent(space)}/caisse/configs/${register}/catalog`;
    const answer = await tagged<CaisseCatalog>(path, held?.etag);
    if (answer !== "same") return answer.etag ? { ...answer.body, etag: answer.etag } : answer.body;
    // The platform's time, as in its own answers.
    const { phone } = await clockRead(now());
    return { ...held!, fetchedAt: new Date(phone).toISOString() };
  },
  retry: false, // it asks again itself
  meta: { pinned: true },
});
