import { LegendList, type LegendListProps, type LegendListRef } from "@legendapp/list/react-native";
import type { ReactNode, Ref } from "react";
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

const idOf = ({ id }: Identified) => String(id);

/** The long list of the app. A row that leaves the screen is drawn anew with another item: keep no state in it. */
export function List<Item extends Identified>({
  refreshing = false,
  onRefresh,
  keepPosition = false,
  ...rest
}: ListProps<Item>) {
  return (
    <LegendList<Item>
      keyExtractor={idOf}
      estimatedItemSize={72}
      recycleItems
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={{ data: keepPosition, size: true }}
      refreshControl={onRefresh && <PullToRefresh refreshing={refreshing} onRefresh={onRefresh} />}
      {...rest}
    />
  );
}
