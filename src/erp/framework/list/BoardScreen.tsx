import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { type Empty, ListFallback } from "@/erp/framework/states";
import { FilterChips } from "@/ui/FilterChips";
import { useIsStacked } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen, useGutter } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { SearchBar } from "@/ui/SearchBar";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { Board, type BoardColumn } from "./Board";
import { UnreadRows, type UnreadRowsProps } from "./UnreadRows";

type Scope = {
  label: string;
  value: string;
  options: { value: string; label: string }[];
  onChange(value: string): void;
};
type BoardScreenProps<Card> = {
  title: string;
  titleSize?: "md" | "lg"; // lg; md for a record's name, which may be long: the head doesn't scroll
  eyebrow?: string;
  search?: { value: string; onChange(text: string): void; placeholder: string };
  scope?: Scope;
  made?: Pick<UnreadRowsProps, "path" | "read" | "holds">; // new cards that the board doesn't hold yet
  note?: string; // over the columns
  query: Parameters<typeof ListFallback>[0]["query"] & { refetch(): Promise<unknown> };
  columns: BoardColumn<Card>[];
  emptyColumn: string;
  hint: string;
  empty: Empty; // without any column
  actions?: ReactNode;
  lead?: string;
  jump?: string; // label of the chips that lead to each column
  onColumn?(key: string | number): void; // the one in front
  children(card: Card): ReactNode;
};

/** A board of stages with its search. */
export function BoardScreen<Card extends { id: number }>(props: BoardScreenProps<Card>) {
  const {
    title,
    titleSize,
    eyebrow,
    search,
    scope,
    made,
    note,
    query,
    columns,
    emptyColumn,
    hint,
    empty,
    actions,
    lead,
    jump,
    onColumn,
    children,
  } = props;
  const gutter = { paddingHorizontal: useGutter() };
  const isNarrow = useIsStacked();
  const size = titleSize === "md" && isNarrow ? "sm" : titleSize;
  return (
    <Screen back scroll={false} actions={actions}>
      <View style={[styles.head, gutter]}>
        <ScreenTitle title={title} size={size} eyebrow={eyebrow} lead={lead} />
        <OfflineBanner />
        {made && <UnreadRows {...made} />}
        {search && <SearchBar value={search.value} onChangeText={search.onChange} placeholder={search.placeholder} />}
        {scope && (
          <FilterChips
            label={scope.label}
            value={scope.value}
            options={scope.options}
            onChange={(value) => scope.onChange(String(value))}
          />
        )}
        {note && (
          <T variant="caption" color={colors.mutedForeground}>
            {note}
          </T>
        )}
      </View>
      {columns.length ? (
        <Board
          columns={columns}
          empty={emptyColumn}
          hint={hint}
          refresh={query.refetch}
          jump={jump}
          onColumn={onColumn}
        >
          {children}
        </Board>
      ) : (
        <View style={gutter}>
          <ListFallback query={query} empty={empty} avatar={false} />
        </View>
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({ head: { gap: spacing.md, paddingBottom: spacing.md } });
