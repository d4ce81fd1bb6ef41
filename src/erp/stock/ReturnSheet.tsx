import Undo2 from "lucide-react-native/icons/undo-2";
import { useTranslations } from "use-intl";
import { type StockOperation, stockReturnSchema } from "@/contract/stock";
import { FormSheet, openRecord, type SheetState, useAsOpened, useQuantity, type Verbs } from "@/erp/framework";
import { NumberField } from "@/ui/NumberField";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { isFromVendor } from "./data";

type ReturnSheetProps = {
  space: string;
  operation: StockOperation;
  verbs: Verbs<StockOperation>;
  sheet: SheetState;
};

/** How much of what was moved comes back: at first all that can. */
export function ReturnSheet({ space, operation, verbs, sheet }: ReturnSheetProps) {
  const t = useTranslations("erp.stock.return");
  const number = useQuantity();
  const { reference } = operation;
  // A return without an answer is read again beneath the open sheet. The next press must ask for the same one.
  const lines = useAsOpened(
    sheet.visible,
    operation.lines.filter(({ returnable = 0 }) => returnable > 0),
  );
  const bodyOf = (quantities: Record<number, number>) => ({
    lines: lines
      .map(({ moveId }) => ({ moveId, quantity: quantities[moveId] ?? 0 }))
      .filter(({ quantity }) => quantity > 0),
  });
  return (
    <FormSheet
      key={JSON.stringify(lines.map(({ moveId, returnable }) => [moveId, returnable]))} // others may have returned some since
      keep
      sheet={sheet}
      texts="erp.stock.return"
      title={t("title", { reference })}
      description={t(isFromVendor(operation) ? "giveBackDescription" : "description")}
      icon={Undo2}
      submitLabel={() => t("create")}
      schema={stockReturnSchema}
      initial={() => ({
        quantities: Object.fromEntries(lines.map(({ moveId, returnable = 0 }) => [moveId, returnable])),
      })}
      body={({ quantities }) => bodyOf(quantities)}
      blocked={({ quantities }) => !bodyOf(quantities).lines.length}
      send={(body) =>
        verbs.run<StockOperation>({
          key: "return",
          body,
          makes: true,
          record: false,
          done: (made) => t("created", { reference: made.reference }),
          after: (made) => made && openRecord(space, "operation", made.id),
          throws: true,
        })
      }
    >
      {(form, { quantities }) =>
        lines.length ? (
          lines.map(({ moveId, product, uom, decimals, returnable = 0 }) => (
            <NumberField
              key={moveId}
              label={product}
              hint={t("max", { quantity: number(returnable, decimals), uom })}
              value={quantities[moveId] ?? 0}
              onChange={(quantity) => form.set("quantities", { ...quantities, [moveId]: quantity })}
              max={returnable}
              decimals={decimals}
              unit={uom}
              disabled={form.submitting}
            />
          ))
        ) : (
          <T color={colors.mutedForeground}>{t("nothing")}</T>
        )
      }
    </FormSheet>
  );
}
