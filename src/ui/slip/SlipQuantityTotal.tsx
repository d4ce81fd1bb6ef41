import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { FIT_LINE, T } from "@/ui/T";
import { colors } from "@/ui/theme";

export type SlipQuantityTotalProps = {
  label: string;
  value: string;
  also?: string; // the same in another currency
  caption?: string;
  status?: ReactNode; // pills
  align?: "right" | "left";
};

/** What a slip comes to, in words of its own. Of an amount: SlipTotal. */
export function SlipQuantityTotal(props: SlipQuantityTotalProps) {
  const { label, value, also, caption, status, align = "right" } = props;
  const text = { textAlign: align } as const;
  return (
    <View aria-live="polite" style={[styles.total, align === "right" && styles.right]}>
      <T variant="overline" color={colors.mutedForeground}>
        {label}
      </T>
      <T variant="total" {...FIT_LINE} minimumFontScale={0.6} style={[text, styles.value]}>
        {value}
      </T>
      {also && (
        <T variant="num" color={colors.mutedForeground}>
          {also}
        </T>
      )}
      {caption && (
        <T variant="caption" color={colors.mutedForeground} style={text}>
          {caption}
        </T>
      )}
      {status && <View style={[styles.status, align === "right" && styles.statusRight]}>{status}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  total: { gap: 2, alignItems: "flex-start" },
  right: { alignItems: "flex-end" },
  value: { maxWidth: "100%" },
  status: { flexDirection: "row", flexWrap: "wrap", gap: 6, marginTop: 8 }, // 10 with the gap
  statusRight: { justifyContent: "flex-end" },
});
