import { Children, Fragment, isValidElement, type ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { surface } from "./surface";
import { colors } from "./theme";

/** Where the texts of a row with an icon begin. */
export const TEXT_INSET = 68;

type ListGroupProps = {
  /** Where the dividers begin: 16 under rows without an icon. */
  inset?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** Rows in a card of their own. A child that is `false` or nothing leaves no gap. */
export function ListGroup({ inset, style, children }: ListGroupProps) {
  return (
    <View style={[styles.group, style]}>
      {Children.toArray(children)
        .filter(isValidElement)
        .map((row, index) => (
          <Fragment key={row.key}>
            {index > 0 && <ListSeparator inset={inset} />}
            {row}
          </Fragment>
        ))}
    </View>
  );
}

export const ListSeparator = ({ inset = TEXT_INSET }: { inset?: number }) => (
  <View style={[styles.separator, { marginLeft: inset }]} />
);

const styles = StyleSheet.create({
  group: { ...surface, overflow: "hidden" },
  separator: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
});
