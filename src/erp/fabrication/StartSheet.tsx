import Play from "lucide-react-native/icons/play";
import { useTranslations } from "use-intl";
import { type ManufacturingOrder, manufacturingStartSchema } from "@/contract/fabrication";
import { FormNumber, FormSheet, type Place, readNow, type SheetState, useQuantity, type Verbs } from "@/erp/framework";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { SlipSection } from "@/ui/slip/Slip";
import { stepOf } from "./data";

export type ProductionSheetProps = {
  record: Place<ManufacturingOrder>;
  order: ManufacturingOrder;
  verbs: Verbs<ManufacturingOrder>;
  sheet: SheetState;
};

/** Puts a quantity in production. */
export function StartSheet({ record, order, verbs, sheet }: ProductionSheetProps) {
  const t = useTranslations("erp.fabrication.detail");
  return (
    <FormSheet
      sheet={sheet}
      texts="erp.fabrication.detail"
      title={t("startTitle")}
      description={t("startHint")}
      icon={Play}
      submitLabel={() => t("startConfirm")}
      schema={manufacturingStartSchema}
      initial={() => ({ quantity: order.quantity })}
      blocked={({ quantity }) => quantity <= 0}
      send={(body) =>
        verbs.run({
          key: "start",
          body,
          wasApplied: async () => stepOf((await readNow(record)).state) === "progress",
          done: t("started"),
          throws: true,
        })
      }
    >
      {(form, { quantity }) => (
        <>
          <FormNumber
            form={form}
            name="quantity"
            text="startQuantity"
            required
            decimals={order.decimals ?? 2}
            unit={order.uom}
          />
          <Consumption order={order} quantity={quantity} />
        </>
      )}
    </FormSheet>
  );
}

/** What a quantity takes of each component. */
export function Consumption({ order, quantity }: { order: ManufacturingOrder; quantity: number }) {
  const t = useTranslations("erp.fabrication.detail");
  const number = useQuantity();
  if (!order.components.length) return null;
  return (
    <SlipSection title={t("consumption")}>
      {order.components.map(({ moveId, product, perUnit, decimals, uom }) => (
        <LeaderRow key={moveId} label={product} value={`${number(perUnit * quantity, decimals)}\u00a0${uom}`} />
      ))}
    </SlipSection>
  );
}
