import type { ReactNode } from "react";
import { StyleSheet, View, type ViewStyle } from "react-native";
import { Skeleton, SkeletonGroup } from "./Skeleton";
import { surface } from "./surface";
import { useFontScale, useRoom } from "./T";
import { colors, spacing } from "./theme";

const NARROW = 335; // points at a plain font size

/** Tiles two in a row; the gaps between them show as the grid's lines. */
export const KpiGrid = ({ children }: { children?: ReactNode }) => <View style={styles.grid}>{children}</View>;

/** The frame of a tile. With large texts each has a row of its own; on a narrow screen the texts reach the edges. */
export function useTileStyle(): ViewStyle {
  const isNarrow = useRoom() < NARROW;
  return useFontScale() > 1.15 ? styles.wideTile : isNarrow ? styles.narrowTile : styles.tile;
}

export function KpiSkeleton({ count = 4 }: { count?: number }) {
  const tile = useTileStyle();
  return (
    <SkeletonGroup>
      <KpiGrid>
        {Array.from({ length: count }, (_, index) => (
          <View key={String(index)} style={[tile, styles.blocks]}>
            <Skeleton width="55%" height={12} />
            <Skeleton width="70%" height={20} style={styles.figure} />
            <Skeleton width="45%" height={10} />
          </View>
        ))}
      </KpiGrid>
    </SkeletonGroup>
  );
}

const tile: ViewStyle = { flexGrow: 1, minHeight: 96, padding: spacing.lg, backgroundColor: colors.card };
const styles = StyleSheet.create({
  grid: {
    ...surface,
    flexDirection: "row",
    flexWrap: "wrap",
    gap: 1,
    overflow: "hidden",
    backgroundColor: colors.border,
  },
  tile: { ...tile, flexBasis: "40%" },
  narrowTile: { ...tile, flexBasis: "40%", paddingHorizontal: spacing.sm },
  wideTile: { ...tile, flexBasis: "100%" },
  blocks: { gap: 8 },
  figure: { marginTop: 2 },
});
