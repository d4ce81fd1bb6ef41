import ChevronDown from "lucide-react-native/icons/chevron-down";
import Plus from "lucide-react-native/icons/plus";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import { isErpLookupCreatable, type LookupKind } from "@/contract/lookup";
import { useLatest } from "@/erp/framework/useLatest";
import { FieldFrame, type FieldFrameProps, fieldA11yHint, fieldStyles } from "@/ui/FieldFrame";
import { IconButton } from "@/ui/IconButton";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize } from "@/ui/theme";
import { LookupSheet } from "./LookupSheet";
import { lacksParent, lookupKey, optionText, useLookupAll } from "./lookups";
import { useLookupRecent } from "./useLookupRecent";
import { ValueChip } from "./ValueChip";

/** What a field chooses from. */
export type Relation = {
  kind: LookupKind;
  filter?: string;
  parent?: number; // the id of what the choices belong to: provinces of a country
  preload?: boolean; // the whole table is read as soon as the field shows, and searched on the phone
  create?: boolean; // a new record from the text sought, where the kind allows it
};
type Value =
  | { multiple?: false; value: LookupOption | null; onChange(value: LookupOption | null): void }
  | { multiple: true; value: LookupOption[] | LookupOption | null; onChange(value: LookupOption[]): void };
export type Many2oneFieldProps = Relation &
  Value &
  Pick<FieldFrameProps, "hint" | "error" | "optional"> & {
    space: string;
    label: string;
    placeholder?: string;
    disabled?: boolean;
  };

/** A relation of an ERP record: one other record, or with `multiple` several, chosen in a sheet. */
export function Many2oneField(props: Many2oneFieldProps) {
  const { space, kind, filter, parent, preload = false, create, label, placeholder, hint, error, optional } = props;
  const t = useTranslations("app.form.many2one");
  const [isOpen, setOpen] = useState(false);
  const scope = { kind, filter, parent };
  const disabled = !!props.disabled || lacksParent(scope);
  const all = useLookupAll(space, scope, preload && !disabled);
  const recent = useLookupRecent(space, scope);
  const [shownRecent, setShownRecent] = useState(recent.items);
  const open = () => {
    setShownRecent(recent.items); // as at the opening: rows that move under the thumb get the wrong one picked
    setOpen(true);
  };

  const chosen = [props.value].flat().filter((option) => option !== null);
  const remove = useLatest((gone: LookupOption) => {
    if (props.multiple) props.onChange(chosen.filter(({ id }) => id !== gone.id));
    else props.onChange(null);
  });
  const pick = useLatest((option: LookupOption) => {
    if (props.multiple && chosen.some(({ id }) => id === option.id)) return remove(option);
    recent.remember(option);
    if (props.multiple) props.onChange([...chosen, option]);
    else props.onChange(option);
  });

  const only = props.multiple ? undefined : chosen[0];
  const opener = { label, hint: fieldA11yHint(error, hint), disabled, isOpen, onPress: open };
  const box = [fieldStyles.box, !!error && fieldStyles.boxError, disabled && fieldStyles.boxDisabled];
  return (
    <FieldFrame label={label} hint={hint} error={error} optional={optional}>
      {props.multiple && chosen.length > 0 && (
        <View style={styles.chips}>
          {chosen.map((option) => (
            <ValueChip key={option.id} option={option} disabled={disabled} onRemove={remove} />
          ))}
        </View>
      )}
      <View style={[box, styles.box]}>
        {props.multiple ? (
          <Opener {...opener} spoken={t("add")} text={placeholder ?? t("add")} look="add" />
        ) : (
          <Opener
            {...opener}
            text={only ? optionText(only) : (placeholder ?? t("select"))}
            look={only ? "value" : "none"}
          />
        )}
        {only && optional && !disabled && (
          <IconButton
            icon={X}
            variant="ghost"
            label={t("a11y", { label: t("clear"), value: label })}
            onPress={() => remove(only)}
            style={styles.clear}
          />
        )}
      </View>
      <LookupSheet
        key={lookupKey(space, scope).join()} // what was found for another country is none of this one's
        visible={isOpen}
        onClose={() => setOpen(false)}
        title={label}
        space={space}
        scope={scope}
        preload={preload}
        all={all}
        recent={shownRecent}
        chosen={chosen.map(({ id }) => id)}
        multiple={!!props.multiple}
        isCreatable={!!create && isErpLookupCreatable(kind)}
        onPick={pick}
      />
    </FieldFrame>
  );
}

type OpenerProps = {
  label: string;
  text: string;
  spoken?: string; // where a screen reader should say something else than what shows
  look: "value" | "none" | "add";
  hint?: string;
  disabled: boolean;
  isOpen: boolean;
  onPress: () => void;
};

function Opener({ label, text, spoken = text, look, hint, disabled, isOpen, onPress }: OpenerProps) {
  const t = useTranslations("app.form.many2one");
  const isAdd = look === "add";
  const ink = look === "value" ? colors.foreground : isAdd && !disabled ? colors.primary : colors.mutedForeground;
  const icon = { size: iconSize.md, strokeWidth: ICON_STROKE, "aria-hidden": true };
  return (
    <Pressable
      role="button"
      aria-label={t("a11y", { label, value: spoken })}
      accessibilityHint={hint}
      aria-disabled={disabled}
      aria-expanded={isOpen}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.opener, pressed && fieldStyles.boxPressed]}
    >
      {isAdd && <Plus {...icon} color={ink} />}
      <T variant={isAdd ? "bodyMedium" : "body"} color={ink} numberOfLines={1} style={styles.text}>
        {text}
      </T>
      {!isAdd && <ChevronDown {...icon} color={colors.mutedForeground} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  box: { paddingHorizontal: 0, gap: 0, overflow: "hidden" },
  opener: {
    flex: 1,
    minHeight: 45, // 48 with the box's border
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 14,
  },
  text: { flex: 1 },
  clear: { marginVertical: -1.5 }, // the box's border lies over it
});
