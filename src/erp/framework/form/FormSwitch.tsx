import { View } from "react-native";
import type { Icon } from "@/ui/icon";
import { SwitchRow } from "@/ui/SwitchRow";
import { type Bound, useField } from "./fields";

/** A yes or no, as a row of a ListGroup. */
export function FormSwitch<Values, Name extends keyof Values>(props: Bound<Values, Name> & { icon?: Icon }) {
  const { anchor, value, change, frame } = useField(props);
  return (
    <View {...anchor}>
      <SwitchRow
        icon={props.icon}
        title={frame.label ?? ""}
        subtitle={frame.error ?? frame.hint}
        disabled={props.disabled}
        value={value === true}
        onPress={() => change(!value as Values[Name])}
      />
    </View>
  );
}
