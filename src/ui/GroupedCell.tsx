import { memo, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { ListSeparator } from "./ListGroup";
import { colors, radius } from "./theme";

export type GroupPosition = "only" | "first" | "middle" | "last";

export function groupPosition(index: number, count: number): GroupPosition {
  if (count <= 1) return "only";
  return index === 0 ? "first" : index === count - 1 ? "last" : "middle";
}

type GroupedCellProps = {
  position?: GroupPosition;
  /** Where no position is given. */
  first?: boolean;
  last?: boolean;
  /** Where the divider begins. */
  inset?: number;
  children?: ReactNode;
};

/** A row of a long list, which together with its neighbours looks like one card. */
export const GroupedCell = memo(function GroupedCell({ position, first, last, inset, children }: GroupedCellProps) {
  const isTop = position ? position === "first" || position === "only" : first;
  const isBottom = position ? position === "last" || position === "only" : last;
  return (
    <View style={[styles.cell, isTop && styles.top, isBottom && styles.bottom]}>
      {!isTop && <View style={styles.bridge} />}
      <View style={[styles.clip, isTop && styles.clipTop, isBottom && styles.clipBottom]}>
        {!isTop && <ListSeparator inset={inset} />}
        {children}
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  cell: {
    backgroundColor: colors.card,
    borderLeftWidth: 1,
    borderRightWidth: 1,
    borderColor: colors.border,
    borderCurve: "continuous",
  },
  top: { borderTopWidth: 1, borderTopLeftRadius: radius.xl, borderTopRightRadius: radius.xl },
  bottom: { borderBottomWidth: 1, borderBottomLeftRadius: radius.xl, borderBottomRightRadius: radius.xl },
  // Rows that end between two pixels would leave a hair of the background between them.
  bridge: {
    position: "absolute",
    top: -1,
    left: -1,
    right: -1,
    height: 2,
    backgroundColor: colors.card,
    borderLeftWidth: 1,
    borderRightWidth: 1,
    borderColor: colors.border,
  },
  clip: { overflow: "hidden" },
  clipTop: { borderTopLeftRadius: radius.xl - 1, borderTopRightRadius: radius.xl - 1 },
  clipBottom: { borderBottomLeftRadius: radius.xl - 1, borderBottomRightRadius: radius.xl - 1 },
});
