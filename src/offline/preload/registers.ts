import type { QueryClient } from "@tanstack/react-query";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseCatalog, CaisseConfig, OfflinePass } from "@/contract/caisse";
import { clockRead } from "@/core/serverClock";
import { ask, optional, tagged } from "./requests";

/** The registers, what each sells, and the passes with which those that may sell offline. */
export async function readRegisters(client: QueryClient, space: string, now: () => number) {
  const till = `/erp/${encodeURIComponent(space)}/caisse`;
  const registers = await optional(ask<CaisseConfig[]>(`${till}/configs`));
  const catalogs: CaisseCatalog[] = [];
  const passes: OfflinePass[] = [];
  for (const { id, session, offline } of registers ?? []) {
    const held = client.getQueryData<CaisseCatalog>(caisseKeys.catalog(space, id));
    const catalog = await optional(readCatalog(`${till}/configs/${id}/catalog`, held, now));
    if (!catalog) continue;
    catalogs.push(catalog);
    if (!offline?.enabled || session?.state !== "opened") continue;
    const pass =
      client.getQueryData<OfflinePass>(caisseKeys.pass(space, session.id)) ??
      (await optional(ask<OfflinePass>(`${till}/sessions/${session.id}/pass`, { method: "POST" })));
    if (pass) passes.push(pass);
  }
  return { registers, catalogs, passes };
}

async function readCatalog(path: string, held: CaisseCatalog | undefined, now: () => number): Promise<CaisseCatalog> {
  const answer = await tagged<CaisseCatalog>(path, held?.etag);
  if (answer !== "same") return answer.etag ? { ...answer.body, etag: answer.etag } : answer.body;
  // The platform's time, as in its own answers: offline sales measure the catalogue's age with it.
  const { phone } = await clockRead(now());
  return { ...held!, fetchedAt: new Date(phone).toISOString() };
}
