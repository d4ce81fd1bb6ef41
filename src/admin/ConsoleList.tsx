import { StyleSheet, View } from "react-native";
import { RowList, type Rows } from "@/erp/framework/list/RowList";
import { type AnyQuery, type Empty, ListFallback } from "@/erp/framework/states";
import { TeamTab } from "@/shell/TeamTab";
import { FilterChips, type FilterOption } from "@/ui/FilterChips";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { SearchBar } from "@/ui/SearchBar";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";

type ListOf<Row extends { id: string }> = Parameters<typeof RowList<Row>>[0]["list"];
type ConsoleListProps<Row extends { id: string }, Filter extends string> = Rows<Row> & {
  title: string;
  lead: string;
  list: ListOf<Row>;
  query: AnyQuery;
  empty: Empty;
  search?: { value: string; onChangeText(text: string): void; placeholder: string; label: string };
  filters: { label: string; value: Filter; options: FilterOption<Filter>[]; onChange(filter: Filter): void };
  count?: string | false;
  inset?: number;
};

/** A list in a tab of the team's console. */
export function ConsoleList<Row extends { id: string }, Filter extends string>(props: ConsoleListProps<Row, Filter>) {
  const { title, lead, list, query, empty, search, filters, count, inset, children } = props;
  const fallback = <ListFallback query={query} empty={empty} />;
  const isPartial = list.items.length > 0 && !query.data; // the rows of one read, while another is missing
  return (
    <TeamTab scroll={false}>
      <RowList
        list={list}
        inset={inset}
        fallback={fallback}
        header={
          <>
            <View style={styles.title}>
              <ScreenTitle title={title} lead={lead} />
            </View>
            {search && <SearchBar {...search} />}
            <FilterChips {...filters} />
            {count && (
              <T variant="caption" color={colors.mutedForeground}>
                {count}
              </T>
            )}
            {isPartial && fallback}
          </>
        }
      >
        {children}
      </RowList>
    </TeamTab>
  );
}

const styles = StyleSheet.create({ title: { paddingTop: spacing.lg } });
