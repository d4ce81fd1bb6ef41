import { memo } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { FIT_LINE, T, type TextVariant } from "./T";
import { colors } from "./theme";
import { useMoneyFormat } from "./useMoneyFormat";

const sizes = {
  sm: ["numSmall", "numSmall"],
  md: ["num", "numSmall"],
  lg: ["numLarge", "numSmall"],
  kpi: ["kpi", "numSmall"],
  total: ["total", "num"],
} satisfies Record<string, [amount: TextVariant, francs: TextVariant]>;

type MoneyProps = {
  amount: number;
  currency?: string;
  amountCdf?: number;
  size?: keyof typeof sizes;
  color?: string;
  strike?: boolean;
  align?: "right" | "left";
  style?: StyleProp<ViewStyle>;
};

/** An amount, and under it what it is worth in francs. */
export const Money = memo(function Money(props: MoneyProps) {
  const { amount, currency = "USD", amountCdf, size = "md", color, strike, align = "right", style } = props;
  const { format, cdf } = useMoneyFormat();
  const [variant, francsVariant] = sizes[size];
  const francs = cdf({ amount, currency, amountCdf });
  const text = { textAlign: align } as const;
  const isLarge = size === "kpi" || size === "total"; // may not fit beside a phone's large texts
  return (
    <View style={[align === "right" ? styles.right : styles.left, style]}>
      <T
        variant={variant}
        color={strike ? colors.mutedForeground : color}
        {...(isLarge && FIT_LINE)}
        style={[text, strike && styles.struck]}
      >
        {format(amount, currency)}
      </T>
      {francs && (
        <T variant={francsVariant} color={colors.mutedForeground} style={text}>
          {francs}
        </T>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  right: { alignItems: "flex-end" },
  left: { alignItems: "flex-start" },
  struck: { textDecorationLine: "line-through" },
});
