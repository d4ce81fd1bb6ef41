import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { RowList, type Rows } from "@/erp/framework/RowList";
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
  notice?: ReactNode; // over the rows: a part of them could not be read
};

/** A list in a tab of the team's console. */
export function ConsoleList<Row extends { id: string }, Filter extends string>(props: ConsoleListProps<Row, Filter>) {
  const { title, lead, list, query, empty, search, filters, count, inset, notice, children } = props;
  return (
    <TeamTab scroll={false}>
      <RowList
        list={list}
        inset={inset}
        fallback={<ListFallback query={query} empty={empty} />}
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
            {notice}
          </>
        }
      >
        {children}
      </RowList>
    </TeamTab>
  );
}

const styles = StyleSheet.create({ title: { paddingTop: spacing.lg } });
