import { useLocalSearchParams } from "expo-router";
import { useSpace } from "@/erp/framework";

type Param = string | string[] | undefined;

const first = (value: Param) => (Array.isArray(value) ? value[0] : value);

/** An id of the address; 0 where it holds none. */
export function intParam(value: Param): number {
  const number = Number(first(value));
  return Number.isSafeInteger(number) && number > 0 ? number : 0;
}

/** What the address of a till's screen says. */
export function useCaisseParams() {
  const { config, table, order, nouveau, panier } = useLocalSearchParams();
  return {
    space: useSpace(),
    configId: intParam(config),
    tableId: intParam(table) || null, // null: the counter
    orderId: intParam(order),
    newOrder: order === "new", // another one at the same table
    fresh: nouveau === "1", // the sale was just made
    cart: first(panier) ?? "",
  };
}
