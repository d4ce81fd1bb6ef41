import { memo } from "react";
import { Pressable, StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import { drawnInView } from "@/ui/drawnInView";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors, radius } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { type EditorLine, lineAmount } from "./lineValues";

type EditorRowProps = {
  line: EditorLine;
  currency?: string; // none: quantities only
  onPress?: (line: EditorLine) => void;
};

/** One line on the slip: drawn again only when the line itself changes. */
export const EditorRow = memo(function EditorRow({ line, currency, onPress }: EditorRowProps) {
  const t = useTranslations("app.form.lines");
  const content = <Content line={line} currency={currency} />;
  if (!onPress) return content;
  return (
    <Pressable
      role="button"
      aria-label={t("edit", { name: line.label })}
      onPress={() => onPress(line)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
});

function Content({ line, currency }: EditorRowProps) {
  const t = useTranslations("app.form.lines");
  const { format, number } = useMoneyFormat();
  const { id, kind, label, quantity, uom, priceUnit, priceSet, discount } = line;
  if (kind === "section" || kind === "note")
    return (
      <T variant={kind === "section" ? "overline" : "caption"} color={colors.mutedForeground}>
        {label}
      </T>
    );
  if (currency === undefined)
    return (
      <LeaderRow label={label} value={[number(quantity, 3), uom?.label].filter(Boolean).join("\u00a0")} enter={!id} />
    );
  const isPriceShown = quantity !== 1 || priceSet || discount !== 0;
  return (
    <LeaderRow
      label={label}
      quantity={number(quantity, 2)}
      value={format(lineAmount(line), currency)}
      detail={dots(
        isPriceShown && format(priceUnit, currency),
        discount !== 0 && t("discountDetail", { value: number(discount, 2) }),
        kind === "product" && priceSet && t("priceSet"),
      )}
      enter={!id}
    />
  );
}

const styles = StyleSheet.create({
  // Rows reach a finger's height, and beyond the texts at both sides.
  row: {
    minHeight: 44,
    justifyContent: "center",
    marginHorizontal: -8,
    paddingHorizontal: 8,
    borderRadius: radius.md,
    ...drawnInView(44),
  },
  pressed: { backgroundColor: colors.muted },
});
