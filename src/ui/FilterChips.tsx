import { memo, useRef } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";
import { useGutter } from "./Screen";
import { say } from "./say";
import { onFirstTap } from "./secondTap";
import { T } from "./T";
import { colors, radius } from "./theme";

export type FilterOption<Value extends string = string> = { value: Value; label: string; count?: number };

type FilterChipsProps<Value extends string> = { options: readonly FilterOption<Value>[]; label: string } & (
  | { multiple?: false; value: Value; onChange: (value: Value) => void }
  | { multiple: true; value: readonly Value[]; onChange: (values: Value[]) => void }
);

/** The row of filters over a list, which scrolls to the edges of the screen. */
export function FilterChips<Value extends string>(props: FilterChipsProps<Value>) {
  const { options, label, multiple = false } = props;
  const gutter = useGutter();
  const chosen: readonly Value[] = props.multiple ? props.value : [props.value];
  const press = (value: Value) => {
    if (!props.multiple) return props.onChange(value);
    props.onChange(chosen.includes(value) ? chosen.filter((one) => one !== value) : [...chosen, value]);
  };
  const scroller = useRef<ScrollView>(null);
  const isPlaced = useRef(false);
  /** An address may choose a filter that lies beyond the edge. */
  const reveal = (x: number) => {
    if (!isPlaced.current) scroller.current?.scrollTo({ x: x - gutter, animated: false });
    isPlaced.current = true;
  };
  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      role={multiple ? undefined : "radiogroup"}
      accessibilityLabel={label} // a phone's scroll view doesn't know aria-label
      style={[styles.row, { marginHorizontal: -gutter }]}
      contentContainerStyle={[styles.content, { paddingHorizontal: gutter }]}
    >
      {options.map((option) => (
        <FilterChip
          key={option.value}
          {...option}
          selected={chosen.includes(option.value)}
          role={multiple ? "checkbox" : "radio"}
          onPress={press as (value: string) => void}
          onPlace={option.value === chosen[0] ? reveal : undefined}
        />
      ))}
    </ScrollView>
  );
}

type FilterChipProps = FilterOption & {
  selected: boolean;
  role: "checkbox" | "radio";
  onPress: (value: string) => void;
  onPlace?: (x: number) => void; // where it begins in the row
};

const FilterChip = memo(function FilterChip(props: FilterChipProps) {
  const { value, label, count, selected, role, onPress, onPlace } = props;
  return (
    <Pressable
      role={role}
      aria-checked={selected}
      aria-label={say(label, count)}
      hitSlop={{ top: 4, bottom: 4 }}
      onPress={onFirstTap(() => onPress(value))}
      onLayout={onPlace && (({ nativeEvent }) => onPlace(nativeEvent.layout.x))}
      style={({ pressed }) => [styles.chip, selected ? styles.selected : pressed && styles.pressed]}
    >
      <T
        variant="smallStrong"
        color={selected ? colors.primaryForeground : colors.foreground}
        maxFontSizeMultiplier={1.4}
      >
        {label}
      </T>
      {count !== undefined && (
        <View style={[styles.count, selected && styles.selectedCount]}>
          <T
            variant="numSmall"
            color={selected ? colors.primaryForeground : colors.inkSoft}
            maxFontSizeMultiplier={1.3}
          >
            {count}
          </T>
        </View>
      )}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  content: { gap: 8 },
  chip: {
    minHeight: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.pill,
    backgroundColor: colors.card,
  },
  selected: { borderColor: colors.primary, backgroundColor: colors.primary },
  pressed: { backgroundColor: colors.muted },
  count: {
    minWidth: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 5,
    borderRadius: 10,
    backgroundColor: colors.muted,
  },
  selectedCount: { backgroundColor: colors.primaryDark },
});
