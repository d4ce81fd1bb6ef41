import { useQuery } from "@tanstack/react-query";
import { isErpContext } from "@/contract/answers";
import type { AppRights, ErpContext } from "@/contract/fields";
import { erpRead, type ReadOptions } from "@/offline/reads";

const CONTEXT_FRESH = 300_000; // milliseconds

/** What the space has, and what its ERP knows of the person. `options.when`: not asked while false. */
export const useErpContext = (space: string, options: ReadOptions<ErpContext> = {}) =>
  useQuery(erpRead(space, ["context"], "context", { fresh: CONTEXT_FRESH, isAnswer: isErpContext, ...options }));

export const useCompanyName = (space: string): string | undefined => useErpContext(space).data?.company.name;

/** What the person may do in one app. */
export const useRights = (space: string, app: string, options: ReadOptions<AppRights> = {}) =>
  useQuery(erpRead<AppRights>(space, [app, "rights"], `${app}/rights`, { fresh: CONTEXT_FRESH, ...options }));
