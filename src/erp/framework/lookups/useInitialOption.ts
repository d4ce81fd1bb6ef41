import { useIsRestoring } from "@tanstack/react-query";
import type { LookupOption } from "@/contract/fields";
import type { LookupScope } from "@/contract/lookup";
import { useLookupAll, useLookupOptions } from "./lookups";

type InitialOption = { ready: boolean; complete: boolean; option: LookupOption | null };

/**
 * What a relation field starts with, from an id that the route gives. Not ready: still being looked up. Not complete: it
 * couldn't be, or there is none.
 */
export function useInitialOption(space: string, scope: LookupScope, id: number): InitialOption {
  const isRestoring = useIsRestoring();
  const isId = Number.isSafeInteger(id) && id > 0;
  const find = (options?: LookupOption[]) => options?.find((option) => option.id === id);
  const all = useLookupAll(space, scope, isId);
  const known = find(all.data?.items);
  const isOneAsked = isId && !known && !all.isLoading;
  const one = useLookupOptions(space, scope.kind, isOneAsked ? [id] : []);
  const option = known ?? (isOneAsked ? find(one.data) : undefined) ?? null;
  // A read that waits for the network is not waited for.
  const isWaiting = isRestoring || (all.isLoading && all.fetchStatus === "fetching") || (isOneAsked && one.isLoading);
  const complete = !isId || !!option;
  return { ready: complete || !isWaiting, complete, option };
}
