import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { useGutter } from "@/ui/Screen";
import { HIT, spacing } from "@/ui/theme";

type BarFrameProps = {
  onReview?: () => void; // what the banner opens on refused writes
  readOnly?: boolean; // nothing here waits for the network: it is needed at once
  notice?: ReactNode;
  right?: ReactNode;
  children: ReactNode;
};

/** The strip at the top of every tab's screens: notices, then where one is, and the screen's own buttons. */
export function BarFrame({ onReview, readOnly, notice, right, children }: BarFrameProps) {
  const insets = useSafeAreaInsets();
  const gutter = useGutter();
  return (
    <View
      style={[
        styles.frame,
        { paddingTop: insets.top + 12, paddingLeft: gutter + insets.left, paddingRight: gutter + insets.right },
      ]}
    >
      <OfflineBanner onReview={onReview} readOnly={readOnly} style={styles.banner} />
      {notice}
      <View style={styles.row}>
        <View style={styles.place}>{children}</View>
        {right}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { paddingBottom: 4 },
  banner: { marginBottom: 12 },
  row: { minHeight: HIT, flexDirection: "row", alignItems: "center", gap: spacing.sm },
  place: { flex: 1, minWidth: 0, alignItems: "flex-start" },
});
