import Minus from "lucide-react-native/icons/minus";
import Plus from "lucide-react-native/icons/plus";
import { useId, useState } from "react";
import { Pressable, StyleSheet, TextInput, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import { round } from "@/core/round";
import { FieldFrame, type FieldFrameProps, fieldA11yHint, fieldStyles, inputName } from "./FieldFrame";
import { IconButton } from "./IconButton";
import { readNumber, ungrouped } from "./parseDecimal";
import { MAX_FONT_SCALE, NO_WEB_OUTLINE, scaled, T } from "./T";
import { colors, fonts, HIT } from "./theme";
import { useInputFocus } from "./useInputFocus";

type NumberFieldProps = Pick<FieldFrameProps, "hint" | "error" | "optional"> & {
  label: string;
  value: number | null;
  onChange: (value: number) => void;
  /** What is typed is no number: nothing, "1,,5", or 0 where there must be some. Without it, the former number is back. */
  onEmpty?(typed: string, former: number | null): void;
  min?: number;
  countMin?: number; // the least that the minus button reaches, where less can be typed
  max?: number;
  step?: number;
  decimals?: number;
  unit?: string;
  disabled?: boolean;
};

type Typed = { text: string; before: number | null }; // before: the number that was typed over

/** A quantity: typed, or counted with the thumb. */
export function NumberField({
  label,
  value: given,
  onChange,
  onEmpty,
  min = 0,
  countMin = min,
  max = Number.POSITIVE_INFINITY,
  step = 1,
  decimals = 0,
  unit,
  disabled = false,
  ...frame
}: NumberFieldProps) {
  const t = useTranslations("app.ui.common");
  const format = useFormatter();
  const labelId = useId();
  const [typed, setTyped] = useState<Typed>();
  const value = Number.isFinite(given) ? given : null;
  // What stands for no number stays to be corrected, while there is none.
  const { isFocused, focus, props } = useInputFocus({ onBlur: () => value !== null && setTyped(undefined) });

  const within = (number: number) => round(Math.min(Math.max(number, min), max), decimals);
  const readAsTyped = (text: string) => readNumber(decimals === 0 ? ungrouped(text) : text);
  const read = (text: string) => {
    const number = readAsTyped(text);
    return number === null || (number <= 0 && min > 0) ? null : within(number);
  };
  const written = value === null ? "" : format.number(value, { maximumFractionDigits: decimals, useGrouping: false });
  const meant = typed ? read(typed.text) : null;
  const isTyped = !!typed && (meant === null ? isFocused || value === null : meant === value); // else the owner set another number
  // "150" where 100 is the most: what counts is told before it is sent.
  const isOther = isTyped && value !== null && readAsTyped(typed.text) !== value;
  const told = isOther && t("counted", { number: unit ? `${written} ${unit}` : written });
  const hint = told || frame.hint;

  const change = (text: string) => {
    const before = isTyped ? typed.before : value;
    setTyped({ text, before });
    // What isn't a number must not leave what its first digits have set, nor the digit that was erased last.
    const number = read(text);
    if (number === null && onEmpty) return onEmpty(text, before);
    const next = number ?? before;
    if (next !== null && next !== value) onChange(next);
  };
  const count = (number: number) => {
    setTyped(undefined);
    onChange(within(number));
  };
  return (
    <FieldFrame
      label={label}
      labelId={labelId}
      {...frame}
      // In the hint's place, or else beside the label: a new line would move the field under the finger at each key.
      hint={frame.hint && hint}
      labelAccessory={
        told &&
        !frame.hint && (
          <T variant="caption" color={colors.mutedForeground}>
            {told}
          </T>
        )
      }
    >
      <View style={styles.row}>
        <IconButton
          icon={Minus}
          label={t("decrease", { label })}
          disabled={disabled || value === null || value <= countMin}
          onPress={() => count(Math.max((value ?? 0) - step, countMin))}
        />
        <Pressable
          accessible={false}
          tabIndex={-1}
          onPress={focus}
          style={[
            fieldStyles.box,
            styles.box,
            isFocused && styles.focused,
            !!frame.error && fieldStyles.boxError,
            disabled && fieldStyles.boxDisabled,
          ]}
        >
          <TextInput
            value={isTyped ? typed.text : written}
            onChangeText={change}
            editable={!disabled}
            keyboardType={decimals > 0 ? "decimal-pad" : "number-pad"}
            selectTextOnFocus
            maxFontSizeMultiplier={MAX_FONT_SCALE}
            {...inputName(label, labelId)}
            accessibilityHint={fieldA11yHint(frame.error, hint)}
            aria-invalid={!!frame.error}
            {...props}
            style={[styles.input, NO_WEB_OUTLINE]}
          />
          {unit && (
            <T color={colors.mutedForeground} aria-hidden>
              {unit}
            </T>
          )}
        </Pressable>
        <IconButton
          icon={Plus}
          label={t("increase", { label })}
          disabled={disabled || (value !== null && value >= max)}
          onPress={() => count(value === null ? Math.max(min, step) : value + step)}
        />
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 8 },
  box: { flex: 1 },
  focused: { borderColor: colors.primary },
  input: {
    flex: 1,
    minWidth: 48,
    minHeight: HIT - 3,
    paddingVertical: 8,
    textAlign: "center",
    color: colors.foreground,
    fontFamily: fonts.bodyMedium,
    fontSize: scaled(18),
    fontVariant: ["tabular-nums"],
  },
});
