import { LegendList, type LegendListProps, type LegendListRef } from "@legendapp/list/react-native";
import type { ReactNode, Ref } from "react";
import { Platform, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { PullToRefresh } from "./PullToRefresh";

type Identified = { id: string | number };

type ListProps<Item> = Omit<
  LegendListProps<Item>,
  "data" | "renderItem" | "children" | "refreshControl" | "refreshing" | "onRefresh"
> & {
  data: readonly Item[];
  renderItem: (row: { item: Item; index: number }) => ReactNode;
  refreshing?: boolean;
  onRefresh?: () => void;
  /** For lists that page backwards: the row in view stays where it is when others come above it. */
  keepPosition?: boolean;
  ref?: Ref<LegendListRef>;
};

const keyboard =
  Platform.OS === "web" ? {} : ({ keyboardShouldPersistTaps: "handled", keyboardDismissMode: "on-drag" } as const);

const idOf = ({ id }: Identified) => String(id);

/** In a browser the list hands its styles to the page as they are, and a page knows none of these short forms. */
function longhand(style: StyleProp<ViewStyle>): ViewStyle {
  const { paddingHorizontal, paddingVertical, ...rest } = StyleSheet.flatten(style) ?? {};
  return {
    ...(paddingHorizontal !== undefined && { paddingLeft: paddingHorizontal, paddingRight: paddingHorizontal }),
    ...(paddingVertical !== undefined && { paddingTop: paddingVertical, paddingBottom: paddingVertical }),
    ...(rest.alignSelf === "center" && { marginLeft: "auto", marginRight: "auto" }),
    ...rest,
  };
}

/** The long list of the app. A row that leaves the screen is drawn anew with another item: keep no state in it. */
export function List<Item extends Identified>({
  refreshing = false,
  onRefresh,
  keepPosition = false,
  style,
  contentContainerStyle,
  ...rest
}: ListProps<Item>) {
  return (
    <LegendList<Item>
      keyExtractor={idOf}
      estimatedItemSize={72}
      recycleItems
      {...keyboard}
      maintainVisibleContentPosition={{ data: keepPosition, size: true }}
      // Or the rows stay as they were drawn before a right or a choice changed. Where their size is fixed all would be
      // measured anew at each change: those rows look after themselves.
      extraData={rest.getFixedItemSize ? undefined : rest.renderItem}
      refreshControl={onRefresh && <PullToRefresh refreshing={refreshing} onRefresh={onRefresh} />}
      {...rest}
      style={longhand([styles.list, style])}
      contentContainerStyle={longhand(contentContainerStyle)}
    />
  );
}

const styles = StyleSheet.create({ list: { flex: 1, position: "relative" } });
