import { useIsRestoring } from "@tanstack/react-query";
import { StyleSheet, View } from "react-native";
import { useConnectivity } from "@/offline/connectivity";
import { NotYetSeenState } from "./EmptyState";
import { Skeleton, SkeletonGroup } from "./Skeleton";
import { surface } from "./surface";
import { colors, radius, spacing } from "./theme";

type SkeletonListProps = { rows?: number; avatar?: boolean };

/** In place of rows that load. Offline nothing will come, unless what the phone keeps is still being read. */
export function SkeletonList({ rows = 4, avatar = true }: SkeletonListProps) {
  const { online } = useConnectivity();
  const isRestoring = useIsRestoring();
  if (!online && !isRestoring) return <NotYetSeenState />;
  return (
    <View style={styles.list}>
      <SkeletonGroup>
        {Array.from({ length: rows }, (_, index) => (
          <View key={String(index)} style={[styles.row, index > 0 && styles.next]} aria-hidden>
            {avatar && <Skeleton width={40} height={40} radius={radius.lg} />}
            <View style={styles.texts}>
              <Skeleton width={`${firstLineWidth(index)}%`} height={12} />
              <Skeleton width="38%" height={10} radius={5} />
            </View>
            <Skeleton width={56} height={12} />
          </View>
        ))}
      </SkeletonGroup>
    </View>
  );
}

/** Per cent of the column: uneven, as names are. */
const firstLineWidth = (index: number) => 72 - ((index * 13) % 30);

const styles = StyleSheet.create({
  list: { ...surface, overflow: "hidden" },
  row: { minHeight: 64, flexDirection: "row", alignItems: "center", gap: spacing.md, paddingHorizontal: spacing.lg },
  next: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  texts: { flex: 1, gap: spacing.sm },
});
