import X from "lucide-react-native/icons/x";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import { Avatar } from "@/ui/Avatar";
import { IconButton } from "@/ui/IconButton";
import { T } from "@/ui/T";
import { colors, HIT, radius, spacing } from "@/ui/theme";
import { useLeavingRow } from "@/ui/useLeavingRow";
import { optionText } from "./lookups";

type ValueChipProps = {
  option: LookupOption;
  disabled: boolean;
  removeLabel?: string; // "Effacer, …"
  isPerson?: boolean;
  onRemove: (option: LookupOption) => void;
};

/** One of several chosen records. */
export const ValueChip = memo(function ValueChip(props: ValueChipProps) {
  const { option, disabled, removeLabel, isPerson, onRemove } = props;
  const t = useTranslations("app.form.many2one");
  const once = useLeavingRow(option.id);
  return (
    <View style={[styles.chip, isPerson && styles.person, disabled && styles.off]}>
      {isPerson && (
        <View style={styles.face}>
          <Avatar name={option.label} size={28} />
        </View>
      )}
      <T variant="smallStrong" numberOfLines={1} aria-label={optionText(option)} style={styles.text}>
        {option.label}
      </T>
      {!disabled && (
        <IconButton
          icon={X}
          variant="ghost"
          label={removeLabel ?? t("a11y", { label: t("clear"), value: option.label })}
          onPress={() => once(() => onRemove(option))}
          style={styles.remove}
        />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  chip: {
    maxWidth: "100%",
    minHeight: HIT,
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: 14,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.tile,
  },
  off: { paddingRight: 14, backgroundColor: colors.muted },
  person: { borderWidth: 1, borderColor: colors.border, backgroundColor: colors.card }, // some faces have the chip's colour
  face: { marginRight: spacing.sm },
  text: { flexShrink: 1 },
  remove: { borderWidth: 0 },
});
