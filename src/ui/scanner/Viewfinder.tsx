import Check from "lucide-react-native/icons/check";
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from "react-native";
import { colors, GUTTER, radius } from "@/ui/theme";

const THICK = 4;
const corners: ViewStyle[] = [
  { top: 0, left: 0, borderTopWidth: THICK, borderLeftWidth: THICK, borderTopLeftRadius: radius.lg },
  { top: 0, right: 0, borderTopWidth: THICK, borderRightWidth: THICK, borderTopRightRadius: radius.lg },
  { bottom: 0, left: 0, borderBottomWidth: THICK, borderLeftWidth: THICK, borderBottomLeftRadius: radius.lg },
  { bottom: 0, right: 0, borderBottomWidth: THICK, borderRightWidth: THICK, borderBottomRightRadius: radius.lg },
];

/** Where to hold the code: four corners, green once it is read. */
export function Viewfinder({ success }: { success: boolean }) {
  const width = Math.min(useWindowDimensions().width - 4 * GUTTER, 320);
  return (
    <View style={[styles.frame, { width, height: Math.round(width * 0.62) }]}>
      {corners.map((corner) => (
        <View key={JSON.stringify(corner)} style={[styles.corner, corner, success && styles.read]} />
      ))}
      {success && (
        <View style={styles.disc}>
          <Check size={28} strokeWidth={2.5} color={colors.primaryForeground} aria-hidden />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: "center", justifyContent: "center" },
  corner: { position: "absolute", width: 28, height: 28, borderColor: colors.card },
  read: { borderColor: colors.success },
  disc: {
    width: 52,
    height: 52,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 26,
    backgroundColor: colors.success,
  },
});
