import { type UseQueryResult, useIsRestoring } from "@tanstack/react-query";
import { type Empty, ListFallback } from "@/erp/framework/states";
import { Screen } from "@/ui/Screen";
import { stateOf } from "@/ui/stateOf";

type MissingSpaceProps = { query: UseQueryResult<unknown>; title: string; empty: Empty };

/** In place of a space's page: it isn't known yet, or isn't this person's. */
export function MissingSpace({ query, title, empty }: MissingSpaceProps) {
  const { data, error, fetchStatus, isLoading, isFetchedAfterMount, refetch } = query;
  // A space that was just made may be missing from the list of before: only an answer of now says that there is none.
  const isOld = !isFetchedAfterMount && fetchStatus !== "idle";
  const isAwaited = useIsRestoring() || isLoading || isOld; // while the phone's copy is fetched, nothing is asked yet
  const known = { data: isOld ? undefined : data, error, fetchStatus, isLoading: isAwaited, refetch };
  return (
    <Screen back title={stateOf(known) === "loading" ? undefined : title}>
      <ListFallback query={known} rows={4} empty={empty} />
    </Screen>
  );
}
