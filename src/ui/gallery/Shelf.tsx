import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";

/** One subject of a gallery page: its name, and under it the component in its states. */
export function Shelf({
  name,
  row,
  dark,
  children,
}: {
  name: string;
  row?: boolean;
  dark?: boolean;
  children: ReactNode;
}) {
  return (
    <View style={styles.shelf}>
      <T variant="eyebrow" color={colors.mutedForeground}>
        {name}
      </T>
      <View style={[styles.body, row && styles.row, dark && styles.dark]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  shelf: { gap: 8 },
  body: { gap: 12 },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center" },
  dark: { padding: 16, borderRadius: 14, backgroundColor: colors.primary },
});
