import type { ReactNode } from "react";
import { Platform, StyleSheet, View } from "react-native";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

type SlipTotalProps = {
  label: string;
  amount: number;
  currency?: string;
  amountCdf?: number;
  caption?: string;
  status?: ReactNode;
  align?: "right" | "left";
};

export function SlipTotal(props: SlipTotalProps) {
  const { label, amount, currency = "USD", amountCdf, caption, status, align = "right" } = props;
  const { format, cdf } = useMoneyFormat();
  const francs = cdf({ amount, currency, amountCdf });
  const text = { textAlign: align } as const;
  return (
    <View aria-live="polite" style={[styles.total, align === "right" && styles.right]}>
      <T variant="overline" color={colors.mutedForeground}>
        {label}
      </T>
      <T
        variant="total"
        numberOfLines={Platform.OS === "web" ? undefined : 1} // a browser would cut the amount, not shrink it
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        style={[text, styles.amount]}
      >
        {format(amount, currency)}
      </T>
      {francs && (
        <T variant="num" color={colors.mutedForeground}>
          {francs}
        </T>
      )}
      {caption && (
        <T variant="caption" color={colors.mutedForeground} style={text}>
          {caption}
        </T>
      )}
      {status && <View style={styles.status}>{status}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  total: { gap: 2, alignItems: "flex-start" },
  right: { alignItems: "flex-end" },
  amount: { maxWidth: "100%" },
  status: { marginTop: 8 }, // 10 with the gap
});
