import { Platform, Switch, View } from "react-native";
import { ListRow, type ListRowProps } from "./ListRow";
import { colors } from "./theme";

type SwitchRowProps = Pick<ListRowProps, "icon" | "title" | "subtitle" | "disabled"> & {
  value: boolean;
  onPress: () => void;
  unavailable?: boolean; // a tap says why
};

/** A browser has a colour of its own for a thumb that is on. */
const WEB_THUMB = Platform.OS === "web" && ({ activeThumbColor: colors.card } as object);

/** A row that turns something on or off, with what it means under it. */
export function SwitchRow({ value, unavailable, disabled, ...row }: SwitchRowProps) {
  return (
    <ListRow
      {...row}
      titleLines={2}
      subtitleLines={0} // all of it
      disabled={disabled}
      accessibilityRole="switch"
      checked={value}
      trailing={
        // The row speaks for it and takes its touches.
        <View aria-hidden style={{ pointerEvents: "none" }}>
          <Switch
            value={value}
            disabled={disabled || unavailable}
            trackColor={{ true: colors.primary, false: colors.input }}
            thumbColor={colors.card}
            {...WEB_THUMB}
          />
        </View>
      }
    />
  );
}
