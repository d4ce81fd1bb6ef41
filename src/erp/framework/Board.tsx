import type { ReactNode } from "react";
import { Platform, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { usePullRefresh } from "@/offline/reads";
import { CountBadge } from "@/ui/CountBadge";
import { List } from "@/ui/List";
import { useBottomReserve, useGutter } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";

export type BoardColumn<Card> = {
  key: string | number;
  title: string;
  count: number;
  detail?: string; // beside the count: an amount
  label: string; // the head as a screen reader says it
  cards: Card[];
};
type BoardProps<Card> = {
  columns: BoardColumn<Card>[];
  empty: string; // in a column without cards
  hint: string; // how to reach the others
  refresh(): Promise<unknown>;
  children(card: Card): ReactNode;
};

const WIDEST = 340;
const PEEK = 40; // points of the next column that show there is one
const GAP = 12;

/** Stages side by side: one fills a phone, the next one shows at its edge. */
export function Board<Card extends { id: number }>({ columns, empty, hint, refresh, children }: BoardProps<Card>) {
  const gutter = useGutter();
  const width = Math.min(WIDEST, useWindowDimensions().width - 2 * gutter - PEEK);
  const reserve = useBottomReserve();
  const { refreshing, onRefresh } = usePullRefresh(refresh);
  return (
    <ScrollView
      horizontal
      accessibilityHint={hint}
      snapToInterval={width + GAP}
      decelerationRate="fast"
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.board}
      contentContainerStyle={[styles.columns, { paddingHorizontal: gutter }]}
    >
      {columns.map(({ key, title, count, detail, label, cards }) => (
        <View key={key} style={[styles.column, { width }]}>
          <View role="heading" aria-level={2} aria-label={label} accessible style={styles.head}>
            <T variant="smallStrong" numberOfLines={1} style={styles.title}>
              {title}
            </T>
            <CountBadge count={count} tone="soft" />
            {detail && (
              <T variant="num" color={colors.mutedForeground}>
                {detail}
              </T>
            )}
          </View>
          <List
            data={cards}
            renderItem={({ item }) => <View style={styles.card}>{children(item)}</View>}
            estimatedItemSize={110}
            refreshing={refreshing}
            onRefresh={Platform.OS === "web" ? undefined : onRefresh} // its button would lie on the first card
            ListEmptyComponent={
              <View style={styles.empty}>
                <T variant="small" color={colors.mutedForeground} style={styles.none}>
                  {empty}
                </T>
              </View>
            }
            contentContainerStyle={{ paddingBottom: reserve }}
          />
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  board: { flex: 1 },
  columns: { gap: GAP },
  column: { gap: spacing.sm },
  head: { flexDirection: "row", alignItems: "center", gap: spacing.sm, minHeight: 32 },
  title: { flexShrink: 1, marginRight: "auto" },
  card: { paddingBottom: spacing.sm },
  empty: {
    padding: spacing.lg,
    borderWidth: 1,
    borderStyle: "dashed",
    borderColor: colors.slateLight,
    borderRadius: radius.xl,
  },
  none: { textAlign: "center" },
});
