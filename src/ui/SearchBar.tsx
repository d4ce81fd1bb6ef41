import ScanLine from "lucide-react-native/icons/scan-line";
import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import type { Ref } from "react";
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from "react-native";
import { useTranslations } from "use-intl";
import { IconButton } from "./IconButton";
import { MAX_FONT_SCALE, NO_WEB_OUTLINE, scaled } from "./T";
import { colors, fonts, HIT, ICON_STROKE, iconSize, radius } from "./theme";
import { useInputFocus } from "./useInputFocus";

type SearchBarProps = Omit<TextInputProps, "style"> & {
  value: string;
  onChangeText: (text: string) => void;
  onSubmit?: () => void;
  onScan?: () => void; // the caller scans, and writes the code back
  label?: string;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
};

export function SearchBar({
  value,
  onChangeText,
  placeholder,
  onSubmit,
  onScan,
  label,
  style,
  ref,
  onFocus,
  onBlur,
  ...rest
}: SearchBarProps) {
  const t = useTranslations("app.ui.common");
  const { isFocused, focus, props } = useInputFocus({ ref, onFocus, onBlur });
  const clear = () => {
    onChangeText("");
    focus();
  };
  return (
    <View style={[styles.row, style]}>
      <Pressable accessible={false} tabIndex={-1} onPress={focus} style={[styles.box, isFocused && styles.focused]}>
        <Search size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
        <TextInput
          value={value}
          onChangeText={onChangeText}
          placeholder={placeholder ?? t("search")}
          placeholderTextColor={colors.mutedForeground}
          role="searchbox"
          aria-label={label ?? placeholder ?? t("search")}
          returnKeyType="search"
          onSubmitEditing={onSubmit}
          autoCorrect={false}
          autoCapitalize="none"
          clearButtonMode="never"
          maxFontSizeMultiplier={MAX_FONT_SCALE}
          {...rest}
          {...props}
          style={[styles.input, NO_WEB_OUTLINE]}
        />
        {value !== "" && (
          <Pressable
            role="button"
            aria-label={t("clear")}
            hitSlop={8}
            onPress={clear}
            style={({ pressed }) => [styles.clear, pressed && styles.clearPressed]}
          >
            <X size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.inkSoft} aria-hidden />
          </Pressable>
        )}
      </Pressable>
      {onScan && <IconButton icon={ScanLine} label={t("scan")} variant="tinted" onPress={onScan} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 8 },
  box: {
    flex: 1,
    minHeight: HIT,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.card,
  },
  focused: { borderColor: colors.primary },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: HIT - 2,
    paddingVertical: 8,
    color: colors.foreground,
    fontFamily: fonts.body,
    fontSize: scaled(16),
  },
  clear: {
    width: 32,
    height: 32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 16,
    backgroundColor: colors.muted,
  },
  clearPressed: { backgroundColor: colors.primaryPale },
});
