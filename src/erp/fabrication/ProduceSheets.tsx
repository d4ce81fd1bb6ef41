import PackageCheck from "lucide-react-native/icons/package-check";
import { useTranslations } from "use-intl";
import {
  type MANUFACTURING_BACKORDER_CHOICES,
  type ManufacturingProduceAnswer,
  manufacturingProduceSchema,
} from "@/contract/fabrication";
import { BackorderSheet, FormNumber, FormSheet, readNow, useAsOpened, useQuantity, useSheet } from "@/erp/framework";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { Consumption, type ProductionSheetProps } from "./StartSheet";

type Choice = (typeof MANUFACTURING_BACKORDER_CHOICES)[number];
type Made = Extract<ManufacturingProduceAnswer, { order: unknown }>;
type Question = Exclude<ManufacturingProduceAnswer, Made>;
type Rest = { quantity: number; remaining: string }; // quantity: what was made

const isQuestion = (answer: ManufacturingProduceAnswer): answer is Question => answer.status === "backorder_required";

/** Finishes an order. Where less was made than planned, the space asks what becomes of the rest. */
export function ProduceSheets({ record, order: latest, verbs, sheet }: ProductionSheetProps) {
  const t = useTranslations("erp.fabrication.detail");
  const number = useQuantity();
  const finishing = useSheet<Rest>();
  const order = useAsOpened(sheet.visible || finishing.visible, latest);
  const { product, uom, decimals = 2 } = order;

  async function produce(quantity: number, backorder: Choice, throws?: true) {
    const result = await verbs.run<ManufacturingProduceAnswer>({
      key: backorder,
      path: "produce",
      body: { quantity, backorder },
      makes: true,
      asks: isQuestion,
      async wasApplied() {
        const { state, produced } = await readNow(record);
        return state === "done" && produced === quantity;
      },
      record: (answer) => (answer as Made).order,
      done(answer) {
        const { order: made, backorder: rest } = answer as Made;
        return rest
          ? t("doneWithBackorder", { reference: made.reference, backorder: rest.reference })
          : t("done", { reference: made.reference });
      },
      throws,
    });
    if (result?.status === "sent" && isQuestion(result.data))
      finishing.open({ quantity, remaining: `${number(result.data.remaining, decimals)}\u00a0${result.data.uom}` });
    else if (result) finishing.onClose();
    return result;
  }
  return (
    <>
      <FormSheet
        sheet={sheet}
        texts="erp.fabrication.detail"
        title={t("produceTitle")}
        description={t("produceHint")}
        icon={PackageCheck}
        submitLabel={() => t("produceConfirm")}
        schema={manufacturingProduceSchema}
        initial={() => ({ quantity: order.producing || order.quantity })}
        blocked={({ quantity }) => quantity <= 0}
        send={({ quantity }) => produce(quantity, "ask", true)}
      >
        {(form, { quantity }) => (
          <>
            <FormNumber form={form} name="quantity" text="producedQuantity" required decimals={decimals} unit={uom} />
            <Consumption order={order} quantity={quantity} />
            {quantity < order.quantity && (
              <T variant="caption" color={colors.mutedForeground}>
                {t("partialHint", { quantity: number(order.quantity, decimals) })}
              </T>
            )}
          </>
        )}
      </FormSheet>
      <BackorderSheet
        sheet={finishing}
        title={t("backorderTitle")}
        message={t("backorderMessage")}
        missing={finishing.subject ? [{ key: "rest", label: product, value: finishing.subject.remaining }] : []}
        busy={verbs.running}
        onChoose={(choice) => finishing.subject && produce(finishing.subject.quantity, choice)}
      />
    </>
  );
}
