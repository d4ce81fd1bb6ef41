import type { AnyQuery, Empty } from "@/erp/framework/states";
import { ListFallback } from "@/erp/framework/states";
import { Screen } from "@/ui/Screen";
import { stateOf } from "@/ui/stateOf";

type MissingSpaceProps = { query: AnyQuery; title: string; empty: Empty };

/** In place of a space's page: it isn't known yet, or isn't this person's. */
export function MissingSpace({ query, title, empty }: MissingSpaceProps) {
  const isLoading = stateOf(query) === "loading";
  return (
    <Screen back title={isLoading ? undefined : title}>
      <ListFallback query={query} rows={4} empty={empty} />
    </Screen>
  );
}
