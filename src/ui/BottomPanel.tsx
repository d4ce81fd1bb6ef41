import { memo, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import type { Icon } from "./icon";
import { asOne, say } from "./say";
import { T } from "./T";
import { colors, ICON_STROKE, iconSize, radius, shadow } from "./theme";
import { useBottomInset } from "./useKeyboardShown";
import { useMoneyFormat } from "./useMoneyFormat";

type BottomPanelProps = {
  accessibilityLabel?: string;
  low?: boolean; // over the keyboard, where each point counts
  children?: ReactNode;
};

/** The raised panel along the bottom edge that sums up what is above it. */
export function BottomPanel({ accessibilityLabel, low, children }: BottomPanelProps) {
  const bottom = useBottomInset();
  return (
    <View
      role={accessibilityLabel ? "region" : undefined}
      aria-label={accessibilityLabel}
      style={[styles.panel, { paddingBottom: Math.max(bottom, 12) + 12 }, low && styles.low]}
    >
      {!low && <View style={styles.handle} aria-hidden />}
      {children}
    </View>
  );
}

export function PanelHeader({ icon: Icon, title, meta }: { icon: Icon; title: string; meta?: string }) {
  return (
    <View style={styles.header}>
      <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
      <T variant="smallStrong" role="heading" aria-level={2} style={styles.fill}>
        {title}
      </T>
      {meta && (
        <T variant="caption" color={colors.mutedForeground}>
          {meta}
        </T>
      )}
    </View>
  );
}

type LineItemProps = { label: string; quantity?: string; value: string; last?: boolean };

export const LineItem = memo(function LineItem({ label, quantity, value, last }: LineItemProps) {
  return (
    <View
      {...asOne(say(quantity ? `${label} × ${quantity}` : label, value))}
      style={[styles.line, !last && styles.ruled]}
    >
      <T variant="small" style={styles.fill}>
        {label}
        {quantity && (
          <T variant="small" color={colors.mutedForeground}>
            {" ×\u00a0"}
            <T variant="num">{quantity}</T>
          </T>
        )}
      </T>
      <T variant="num">{value}</T>
    </View>
  );
});

type LineTotalProps = { label: string; amount: number; currency?: string; amountCdf?: number };

export function LineTotal({ label, amount, currency = "USD", amountCdf }: LineTotalProps) {
  const { format, cdf } = useMoneyFormat();
  const total = format(amount, currency);
  const francs = cdf({ amount, currency, amountCdf });
  return (
    <View {...asOne(say(label, total, francs))} aria-live="polite" style={styles.total}>
      <T variant="small" color={colors.mutedForeground} style={styles.fill}>
        {label}
      </T>
      <View style={styles.amounts}>
        <T variant="figure">{total}</T>
        {francs && (
          <T variant="numSmall" color={colors.mutedForeground}>
            {francs}
          </T>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: 8,
    paddingTop: 12,
    paddingHorizontal: 16,
    backgroundColor: colors.card,
    borderTopWidth: 1,
    borderTopColor: colors.border,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    borderCurve: "continuous",
    boxShadow: shadow.sheet,
  },
  low: { paddingTop: 8, paddingBottom: 8 },
  handle: {
    width: 40,
    height: 4,
    alignSelf: "center",
    marginBottom: 4,
    borderRadius: radius.pill,
    backgroundColor: colors.border,
  },
  header: { minHeight: 28, flexDirection: "row", alignItems: "center", gap: 8 },
  line: { minHeight: 36, flexDirection: "row", alignItems: "center", gap: 12, paddingVertical: 8 },
  ruled: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border },
  total: { flexDirection: "row", alignItems: "baseline", gap: 12, paddingTop: 4 },
  amounts: { alignItems: "flex-end" },
  fill: { flex: 1 },
});
