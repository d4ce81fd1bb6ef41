import { useState } from "react";
import { useLocale, useTranslations } from "use-intl";
import { ChoiceSheet } from "./ChoiceSheet";
import { FieldButton, type FieldButtonProps } from "./FieldButton";
import { SearchBar } from "./SearchBar";
import { T } from "./T";
import { colors } from "./theme";

export type SelectOption<Value> = { value: Value; label: string; description?: string };

type SelectFieldProps<Value> = Pick<FieldButtonProps, "label" | "hint" | "error" | "optional" | "disabled"> & {
  value: Value | null | undefined;
  options: readonly SelectOption<Value>[];
  onChange: (value: Value) => void;
  placeholder?: string;
};

const SEARCH_FROM = 9; // options

/** One value out of a list that the phone knows whole. */
export function SelectField<Value extends string | number>(props: SelectFieldProps<Value>) {
  const { value, options, onChange, placeholder, ...field } = props;
  const t = useTranslations("app.ui.common");
  const locale = useLocale();
  const [isOpen, setOpen] = useState(false);
  const [search, setSearch] = useState("");

  const sought = search.trim().toLocaleLowerCase(locale);
  const found = options.filter((option) => option.label.toLocaleLowerCase(locale).includes(sought));
  const rows = found.map((option) => ({
    key: option.value,
    title: option.label,
    subtitle: option.description,
    selected: option.value === value,
    onPress() {
      setSearch("");
      onChange(option.value);
    },
  }));
  return (
    <FieldButton
      {...field}
      value={options.find((option) => option.value === value)?.label}
      placeholder={placeholder ?? t("select")}
      isOpen={isOpen}
      onPress={() => setOpen(true)}
    >
      <ChoiceSheet visible={isOpen} onClose={() => setOpen(false)} title={field.label} rows={rows}>
        {options.length >= SEARCH_FROM && <SearchBar value={search} onChangeText={setSearch} />}
        {rows.length === 0 && <T color={colors.mutedForeground}>{t("noResult")}</T>}
      </ChoiceSheet>
    </FieldButton>
  );
}
