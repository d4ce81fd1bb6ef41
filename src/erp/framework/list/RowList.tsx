import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { usePullRefresh } from "@/offline/reads";
import { GroupedCell, groupPosition } from "@/ui/GroupedCell";
import { List } from "@/ui/List";
import { useBottomReserve, useGutter } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import type { ListState } from "./lists";

type Identified = { id: number | string };
export type Rows<Row> = {
  children(row: Row): ReactNode;
  heading?(row: Row): string | undefined; // over the first row of each
};
type RowListProps<Row extends Identified> = Rows<Row> & {
  list: Pick<ListState<Row>, "items" | "refresh"> &
    Partial<Pick<ListState<Row>, "loadMore" | "loadPrevious">> & {
      query?: Pick<ListState<Row>["query"], "isFetchingNextPage" | "hasPreviousPage">;
    };
  header?: ReactNode;
  fallback: ReactNode; // in place of rows
  inset?: number; // of the lines between rows
  caption?(title: string, row: Row): ReactNode; // how a heading looks
  footer?: ReactNode; // in place of reading on at the end of the list
  loading?: string; // said while the next rows come
};
type Cell<Row> = { id: string; row: Row; index: number; count: number; heading?: string };

const WIDEST = 720;

export function ListCaption({ children }: { children: ReactNode }) {
  return (
    <T variant="smallStrong" color={colors.mutedForeground} role="heading" aria-level={2}>
      {children}
    </T>
  );
}

export function LoadingMore({ visible, label }: { visible: boolean; label?: string }) {
  const t = useTranslations("app.ui.common");
  if (!visible) return null;
  return (
    <View style={styles.more} aria-label={label ?? t("loading")} aria-busy accessible>
      <ActivityIndicator color={colors.primary} />
    </View>
  );
}

/** A list's rows in one rounded block, or in one for each heading. */
export function RowList<Row extends Identified>(props: RowListProps<Row>) {
  const { list, header, fallback, inset, heading, caption, footer, loading, children } = props;
  const { refreshing, onRefresh } = usePullRefresh(list.refresh);
  const gutter = useGutter();
  const reserve = useBottomReserve();
  return (
    <List<Cell<Row>>
      data={cellsOf(list.items, heading)}
      renderItem={({ item: { row, index, count, heading: title } }) => (
        <View style={{ paddingHorizontal: gutter }}>
          {title !== undefined && (
            <View style={styles.caption}>{caption?.(title, row) ?? <ListCaption>{title}</ListCaption>}</View>
          )}
          <GroupedCell position={groupPosition(index, count)} inset={inset}>
            {children(row)}
          </GroupedCell>
        </View>
      )}
      ListHeaderComponent={<View style={[styles.header, { paddingHorizontal: gutter }]}>{header}</View>}
      ListEmptyComponent={<View style={{ paddingHorizontal: gutter }}>{fallback}</View>}
      ListFooterComponent={
        <View>{footer ?? <LoadingMore visible={!!list.query?.isFetchingNextPage} label={loading} />}</View>
      }
      refreshing={refreshing}
      onRefresh={onRefresh}
      onEndReached={footer === undefined ? list.loadMore : undefined}
      onEndReachedThreshold={0.5}
      onStartReached={list.loadPrevious}
      keepPosition={!!list.query?.hasPreviousPage}
      keyboardDismissMode="on-drag"
      contentContainerStyle={{ ...styles.content, paddingBottom: reserve }}
    />
  );
}

/** Each row with its place in its block, so that corners and lines follow added rows. */
export function cellsOf<Row extends Identified>(rows: Row[], heading?: (row: Row) => string | undefined): Cell<Row>[] {
  const blocks: { title?: string; rows: Row[] }[] = [];
  for (const row of rows) {
    const title = heading?.(row);
    const last = blocks.at(-1);
    if (last && last.title === title) last.rows.push(row);
    else blocks.push({ title, rows: [row] });
  }
  return blocks.flatMap(({ title, rows: own }) =>
    own.map((row, index) => ({
      id: String(row.id),
      row,
      index,
      count: own.length,
      ...(index === 0 && title !== undefined && { heading: title }),
    })),
  );
}

const styles = StyleSheet.create({
  content: { width: "100%", maxWidth: WIDEST, alignSelf: "center" },
  header: { gap: spacing.lg, paddingBottom: spacing.lg },
  caption: { paddingTop: spacing.lg, paddingBottom: spacing.sm, paddingHorizontal: spacing.xs },
  more: { paddingVertical: spacing.lg, alignItems: "center" },
});
