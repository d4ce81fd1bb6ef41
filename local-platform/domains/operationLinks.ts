// What an operation has to do with orders, and with other operations.
import type { Domain } from "../domain";
import type { Space } from "../people";
import { purchase, purchases } from "./achats";
import { operation } from "./stock";
import { order, orders } from "./ventes";
import { type Operation, operations } from "./warehouse";

type Ordered = { number: string; partnerId: number | null };

/** An operation names its order, whose partner is also its own. */
const isOf = ({ number, partnerId }: Ordered, row: Operation) => row.origin === number && row.partnerId === partnerId;
const movedFor = (space: Space, ordered: Ordered) => operations(space).where((row) => isOf(ordered, row));
const bought = (space: Space, id: number): Ordered => {
  const { number, vendorId } = purchases(space).get(id);
  return { number, partnerId: vendorId };
};

const origins = (["backorderOf", "returnOf"] as const).map((key) => ({
  from: operation.path,
  key,
  to: operation,
  rows: (id: number, space: Space) =>
    operations(space).where((row) => row.id === operations(space).get(id)[`${key}Id`]),
}));

export const operationLinksDomain: Domain = {
  app: "stock",
  links: [
    {
      from: operation.path,
      key: "purchase",
      to: purchase,
      rows: (id, space) => purchases(space).where((one) => isOf(bought(space, one.id), operations(space).get(id))),
    },
    {
      from: operation.path,
      key: "sale",
      to: order,
      rows: (id, space) => orders(space).where((one) => isOf(one, operations(space).get(id))),
    },
    { from: purchase.path, key: "receipts", to: operation, rows: (id, space) => movedFor(space, bought(space, id)) },
    { from: order.path, key: "deliveries", to: operation, rows: (id, space) => movedFor(space, orders(space).get(id)) },
    {
      from: operation.path,
      key: "backorders",
      to: operation,
      rows: (id, space) => operations(space).where(({ backorderOfId }) => backorderOfId === id),
    },
    {
      from: operation.path,
      key: "returns",
      to: operation,
      rows: (id, space) => operations(space).where(({ returnOfId }) => returnOfId === id),
    },
    ...origins,
  ],
};
