import { type QueryKey, useMutation, useQuery } from "@tanstack/react-query";
import type { LookupOption } from "@/contract/fields";
import {
  ERP_LOOKUP_DEFAULT_LIMIT,
  ERP_LOOKUP_PARENT_REQUIRED,
  LOOKUP_ALL_STALE_MS,
  type LookupKind,
  type LookupPage,
  type LookupScope,
} from "@/contract/lookup";
import type { ApiError } from "@/core/apiError";
import { foldText } from "@/core/foldText";
import { onlineWrite } from "@/offline/outbox/phoneOutbox";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import type { WriteResult } from "@/offline/outbox/writes";
import { type Params, queryString, read, refreshed } from "@/offline/reads";
import { foldedOnce } from "./foldedOnce";
import { heldCustomers } from "./heldCustomers";

const SEARCH_FRESH = 60_000; // milliseconds
const OPTIONS_FRESH = 300_000;

export const lookupPath = (space: string, kind: LookupKind, params: Params = {}): string =>
  `/erp/${encodeURIComponent(space)}/lookup/${kind}${queryString(params)}`;

export const lookupKey = (space: string, scope: LookupScope, ...last: (string | number)[]): QueryKey => [
  "erp",
  space,
  "lookup",
  scope.kind,
  scope.filter ?? "",
  scope.parent ?? 0,
  ...last,
];

/** Provinces without a country: the space would refuse the question. */
export const lacksParent = ({ kind, parent }: LookupScope): boolean =>
  !parent && ERP_LOOKUP_PARENT_REQUIRED.includes(kind);

const isAskable = (space: string, scope: LookupScope, isWanted: boolean) =>
  isWanted && space !== "" && !lacksParent(scope);
/** A parent of 0 is none. */
const narrowing = ({ filter, parent }: LookupScope): Params => ({ filter, parent: parent || undefined });

/** The whole table, which the phone then searches by itself, without a network too. */
export const useLookupAll = (space: string, scope: LookupScope, enabled = true) =>
  useQuery({
    ...read<LookupPage>(
      lookupKey(space, scope, "all"),
      lookupPath(space, scope.kind, { all: 1, ...narrowing(scope) }),
      { fresh: LOOKUP_ALL_STALE_MS, when: isAskable(space, scope, enabled) },
    ),
    placeholderData: () => heldCustomers(space, scope),
  });

export const useLookupSearch = (
  space: string,
  scope: LookupScope,
  q: string,
  limit = ERP_LOOKUP_DEFAULT_LIMIT,
  enabled = true,
) =>
  useQuery(
    read<LookupPage>(
      lookupKey(space, scope, q, limit),
      lookupPath(space, scope.kind, { q, ...narrowing(scope), limit }),
      { fresh: SEARCH_FRESH, persist: false, keep: true, when: isAskable(space, scope, enabled) },
    ),
  );

const itemsOf = ({ items }: Pick<LookupPage, "items">) => items;

/** The options of records that are known by their ids. */
export function useLookupOptions(space: string, kind: LookupKind, ids: number[]) {
  const asked = ids.join(",");
  return useQuery({
    ...read<LookupPage>(["erp", space, "lookup", kind, "ids", asked], lookupPath(space, kind, { ids: asked }), {
      fresh: OPTIONS_FRESH,
      when: space !== "" && asked !== "",
    }),
    select: itemsOf,
  });
}

/** Creates a record from its name alone. Null: an earlier attempt had created it, and the answer was lost. */
export function useLookupCreate(space: string, kind: LookupKind) {
  const keys = useIntentKeys();
  return useMutation<LookupOption | null, ApiError, string>({
    async mutationFn(name) {
      const request = { method: "POST", path: lookupPath(space, kind), body: { name } };
      // Also after a failure: the answer alone may have been lost.
      const refresh = () => void refreshed(["erp", space, "lookup", kind]);
      const result = (await onlineWrite(request, keys).finally(refresh)) as WriteResult<LookupOption>;
      return result.status === "sent" ? result.data : null;
    },
  });
}

/** What the space says of a choice besides its name: a product's unit, a tax's rate. */
export const lookupExtra = (_kind: LookupKind, option?: LookupOption | null): LookupOption["extra"] => option?.extra;

/** "Label · detail": an option on one line. */
export const optionText = ({ label, detail }: LookupOption): string => (detail ? `${label} · ${detail}` : label);

const searchText = foldedOnce(({ label, detail }: LookupOption) => (detail ? `${label} ${detail}` : label));

/** The options that hold every word of a text, in their order. */
export function filterOptions(options: LookupOption[], text: string): LookupOption[] {
  const words = foldText(text).split(/\s+/).filter(Boolean);
  return options.filter((option) => words.every((word) => searchText(option).includes(word)));
}
