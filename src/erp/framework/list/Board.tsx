import { type ReactNode, useRef, useState } from "react";
import { Platform, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { usePullRefresh } from "@/offline/reads";
import { CountBadge } from "@/ui/CountBadge";
import { FilterChips } from "@/ui/FilterChips";
import { List } from "@/ui/List";
import { useBottomReserve, useGutter } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";

export type BoardColumn<Card> = {
  key: string | number;
  title: string;
  count: number;
  detail?: string; // beside the count: an amount
  detailColor?: string;
  label: string; // the head as a screen reader says it
  note?: string; // under the cards: how many more there are
  cards: Card[];
};
type BoardProps<Card> = {
  columns: BoardColumn<Card>[];
  empty: string; // in a column without cards
  hint: string; // how to reach the others
  refresh(): Promise<unknown>;
  jump?: string; // of the chips that lead to each column; none: no chips
  onColumn?(key: string | number): void; // the one in front
  children(card: Card): ReactNode;
};

const WIDEST = 340;
const PEEK = 40; // points of the next column that show there is one
const GAP = 12;

/** Stages side by side: one fills a phone, the next one shows at its edge. */
export function Board<Card extends { id: number }>(props: BoardProps<Card>) {
  const { columns, empty, hint, refresh, jump, onColumn, children } = props;
  const gutter = useGutter();
  const width = Math.min(WIDEST, useWindowDimensions().width - 2 * gutter - PEEK);
  const reserve = useBottomReserve();
  const { refreshing, onRefresh } = usePullRefresh(refresh);
  const strip = useRef<ScrollView>(null);
  const [current, setCurrent] = useState(0);
  const show = (index: number) => {
    if (index === current) return;
    setCurrent(index);
    const column = columns[index];
    if (column) onColumn?.(column.key);
  };
  // Made once for all columns: cards that are drawn anew while another screen covers them lose their place.
  const renderItem = ({ item }: { item: Card }) => <View style={styles.card}>{children(item)}</View>;
  const chips = columns.map(({ key, title, count }) => ({ value: String(key), label: title, count }));
  return (
    <>
      {jump && (
        <View style={{ paddingHorizontal: gutter, paddingBottom: spacing.md }}>
          <FilterChips
            label={jump}
            value={chips[Math.min(current, chips.length - 1)]?.value ?? ""}
            options={chips}
            onChange={(value) => {
              const index = chips.findIndex((chip) => chip.value === value);
              strip.current?.scrollTo({ x: index * (width + GAP) });
              show(index);
            }}
          />
        </View>
      )}
      <ScrollView
        ref={strip}
        onScroll={({ nativeEvent }) => show(Math.round(nativeEvent.contentOffset.x / (width + GAP)))}
        scrollEventThrottle={64}
        horizontal
        accessibilityHint={hint}
        snapToInterval={width + GAP}
        decelerationRate="fast"
        disableIntervalMomentum // a fling ends at the next column
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.board}
        contentContainerStyle={[styles.columns, { paddingHorizontal: gutter }]}
      >
        {columns.map(({ key, title, count, detail, detailColor, label, note, cards }) => (
          <View key={key} style={[styles.column, { width }]}>
            <View role="heading" aria-level={2} aria-label={label} accessible style={styles.head}>
              <T variant="smallStrong" numberOfLines={1} style={styles.title}>
                {title}
              </T>
              <CountBadge count={count} tone="soft" />
              {detail && (
                <T variant="num" color={detailColor ?? colors.mutedForeground}>
                  {detail}
                </T>
              )}
            </View>
            <List
              data={cards}
              renderItem={renderItem}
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
              ListFooterComponent={
                note ? (
                  <T variant="caption" color={colors.mutedForeground} style={styles.none}>
                    {note}
                  </T>
                ) : undefined
              }
              contentContainerStyle={{ paddingBottom: reserve }}
            />
          </View>
        ))}
      </ScrollView>
    </>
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
