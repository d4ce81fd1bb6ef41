import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Receipt from "lucide-react-native/icons/receipt";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import { useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseFloorPlan, CaisseTable } from "@/contract/caisse";
import { ListFallback, openScreen, useSheet } from "@/erp/framework";
import { queryClient } from "@/offline/queryClient";
import { usePullRefresh } from "@/offline/reads";
import { IconButton } from "@/ui/IconButton";
import { List } from "@/ui/List";
import { Screen, useBottomReserve, useGutter } from "@/ui/Screen";
import { useFontScale } from "@/ui/T";
import { spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { cartKey } from "../cart/cart";
import { dropIfOver, getCart, useCartsReady, useIsUnkept } from "../cart/carts";
import { useCaisseFloors } from "../data";
import { useCaisseParams } from "../useCaisseParams";
import { BillsSheet } from "./BillsSheet";
import { FloorHeader } from "./FloorHeader";
import { TableTile } from "./TableTile";
import { useTableTap } from "./useTableTap";

const COLUMNS = 3;
const NARROW = 340; // points at a plain font size: a table needs more than a third of that
const TILE = { frame: 48, texts: 117, mostScale: 1.4 }; // points; room for three lines under the amount

/** The floor with the most tables; of equal ones the first. */
export const mainFloor = ({ floors, tables }: CaisseFloorPlan): string => {
  const tablesOn = (floor: number) => tables.filter(({ floorId }) => floorId === floor).length;
  const [first] = [...floors].sort((a, b) => tablesOn(b.id) - tablesOn(a.id));
  return first ? String(first.id) : "";
};

/** A restaurant's tables, and what stands open at each. */
export function FloorScreen() {
  const t = useTranslations("erp.caisse.floor");
  const hub = useTranslations("erp.caisse.hub");
  const { space, configId } = useCaisseParams();
  const query = useCaisseFloors(space, configId);
  const { refreshing, onRefresh } = usePullRefresh(query.refetch);
  const gutter = useGutter();
  const reserve = useBottomReserve();
  const fontScale = useFontScale();
  const columns = useWindowDimensions().width / fontScale < NARROW ? COLUMNS - 1 : COLUMNS;
  const height = TILE.frame + TILE.texts * Math.min(fontScale, TILE.mostScale);
  const [chosen, setChosen] = useState<string>();
  const picking = useSheet<CaisseTable>();
  useCartsReady(); // a tap on a table looks into its cart

  const plan = query.data;
  const floor = chosen ?? (plan ? mainFloor(plan) : "");
  const tables = plan?.tables.filter(({ floorId }) => String(floorId) === floor) ?? [];
  const open = (table: number, order?: number | "new") => {
    const { lines, orderId } = getCart(cartKey(space, configId, table));
    openScreen(caisseHref.sale(space, configId, table, order ?? (lines.length ? orderId : null)));
  };
  const enter = (table: CaisseTable) => {
    const readAt = queryClient.getQueryState(caisseKeys.floors(space, configId))!.dataUpdatedAt; // the tap may have read it anew
    dropIfOver(cartKey(space, configId, table.id), table.id, { ...table, readAt });
    if (table.orderIds.length > 1) picking.open(table);
    else open(table.id, table.orderIds[0]);
  };
  const { asked, press } = useTableTap(query, enter);
  return (
    <Screen
      back
      scroll={false}
      actions={
        <>
          <IconButton
            icon={ShoppingBag}
            label={hub("counterSale")}
            onPress={() => openScreen(caisseHref.sale(space, configId))}
          />
          <IconButton
            icon={Receipt}
            label={hub("orders")}
            onPress={() => openScreen(caisseHref.orders(space, configId))}
          />
        </>
      }
    >
      <List
        key={columns}
        data={tables}
        numColumns={columns}
        estimatedItemSize={height}
        getFixedItemSize={() => height}
        extraData={asked}
        renderItem={({ item }) => (
          <Table
            table={item}
            readAt={query.dataUpdatedAt}
            height={height}
            loading={item.id === asked}
            onPress={press}
          />
        )}
        ListHeaderComponent={
          <FloorHeader
            space={space}
            configId={configId}
            plan={plan}
            updatedAt={query.dataUpdatedAt}
            floor={floor}
            onFloor={setChosen}
          />
        }
        ListEmptyComponent={
          <View style={styles.empty}>
            <ListFallback
              query={query}
              rows={4}
              avatar={false}
              empty={{ icon: LayoutGrid, title: t("emptyTitle"), body: t("emptyBody") }}
            />
          </View>
        }
        refreshing={refreshing}
        onRefresh={onRefresh}
        contentContainerStyle={{ paddingBottom: reserve, paddingHorizontal: gutter - spacing.xs }}
      />
      <BillsSheet
        space={space}
        table={picking.subject}
        visible={picking.visible}
        onClose={picking.onClose}
        onOpen={open}
      />
    </Screen>
  );
}

type TableProps = { table: CaisseTable; readAt: number; height: number; loading: boolean; onPress(id: number): void };

function Table({ table, readAt, height, loading, onPress }: TableProps) {
  const format = useFormatter();
  const money = useMoneyFormat();
  const { id, name, seats, orders, orderIds, amount, guests, since } = table;
  const { space, configId } = useCaisseParams();
  const isUnkept = useIsUnkept(cartKey(space, configId, id), { orderIds, readAt });
  return (
    <View style={[styles.cell, { height }]}>
      <TableTile
        id={id}
        name={name}
        seats={seats}
        orders={orders}
        guests={guests}
        amount={orders > 0 ? money.format(amount.amount, amount.currency) : null}
        since={since && format.dateTime(new Date(since), { hour: "2-digit", minute: "2-digit" })}
        loading={loading}
        unkept={isUnkept}
        onPress={onPress}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { paddingHorizontal: spacing.xs },
  cell: { padding: spacing.xs },
});
