import Factory from "lucide-react-native/icons/factory";
import type { ManufacturingOrderSummary } from "@/contract/fabrication";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useList, useQuantity, useRights, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { productionList, useLackingText, useProductionStatus } from "./data";

export function ProductionsList() {
  const space = useSpace();
  const rights = useRights(space, "fabrication").data;
  return (
    <ListScreen
      list={useList(productionList(space))}
      texts="erp.fabrication.list"
      icon={Factory}
      create={rights?.create && { to: `/erp/${space}/fabrication/nouveau`, network: "queue", inEmpty: true }}
    >
      {(order) => <ProductionRow space={space} order={order} />}
    </ListScreen>
  );
}

function ProductionRow({ space, order }: { space: string; order: ManufacturingOrderSummary }) {
  const dates = useDates();
  const lacking = useLackingText();
  const number = useQuantity();
  const { label, tone } = useProductionStatus()(order);
  const { id, product, reference, quantity, producing, produced, uom, decimals, state, dateStart, dateFinished } =
    order;
  const isDone = state === "done";
  const made = isDone ? produced : (producing ?? 0);
  const isPart = isDone ? produced !== quantity : made > 0;
  const planned = number(quantity, decimals);
  return (
    <ListRow
      icon={Factory}
      iconTone={order.late ? "attention" : "brand"}
      title={product}
      meta={reference}
      subtitle={dots(dates.when(isDone ? dateFinished : dateStart), lacking(order)) || undefined}
      value={isPart ? `${number(made, decimals)} / ${planned}` : planned}
      valueCaption={uom}
      pill={label}
      pillTone={tone}
      onPress={() => openRecord(space, "production", id)}
    />
  );
}
