import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Many2oneField } from "@/erp/framework/lookups/Many2oneField";
import type { SheetState } from "@/erp/framework/useSheet";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { MoneyField } from "@/ui/MoneyField";
import { NumberField } from "@/ui/NumberField";
import { Sheet } from "@/ui/Sheet";
import { spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import type { LineColumns, Lines } from "./LineEditor";
import { type EditorLine, isText, settleLine } from "./lineValues";

type LineSheetProps = Pick<Lines, "extraFields" | "decimals"> & {
  sheet: SheetState;
  space: string;
  line: EditorLine;
  isNew: boolean;
  columns: LineColumns;
  currency?: string;
  onSave(line: EditorLine): void;
  onRemove(line: EditorLine): void;
};

/** One line, with all that it may say. What is written counts once it is confirmed. */
export function LineSheet({ sheet, line, isNew, onSave, onRemove, ...fields }: LineSheetProps) {
  const t = useTranslations("app.form.lines");
  const [draft, setDraft] = useState(line);
  const [typedPrice, setTypedPrice] = useState<number | null>(); // undefined: the field wasn't touched
  const price = typedPrice === undefined ? (isNew ? null : line.priceUnit) : typedPrice;
  const name = t(line.kind === "product" ? "description" : line.kind);
  const needsText = line.kind !== "product" && !draft.label.trim();
  return (
    <Sheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={(!isNew && line.label) || name}
      footer={
        <View style={styles.footer}>
          <Button
            label={t("done")}
            disabled={needsText || Number.isNaN(price) || Number.isNaN(draft.quantity)}
            onPress={() => onSave(settleLine(draft, line, price, typedPrice !== undefined))}
          />
          {!isNew && <Button label={t("remove")} icon={Trash2} variant="ghost" onPress={() => onRemove(line)} />}
        </View>
      }
    >
      <View style={styles.fields}>
        <LineFields
          {...fields}
          line={line}
          draft={draft}
          change={(patch) => setDraft((now) => ({ ...now, ...patch }))}
          price={price}
          setPrice={setTypedPrice}
        />
      </View>
    </Sheet>
  );
}

type LineFieldsProps = Pick<LineSheetProps, "space" | "line" | "columns" | "currency" | "extraFields" | "decimals"> & {
  draft: EditorLine;
  change(patch: Partial<EditorLine>): void;
  price: number | null;
  setPrice(price: number | null): void;
};

function LineFields(props: LineFieldsProps) {
  const { space, line, draft, change, price, setPrice, columns, currency, extraFields } = props;
  const t = useTranslations("app.form.lines");
  const { format } = useMoneyFormat();
  const { kind, listPrice, uom } = line;
  const isProduct = kind === "product";
  const decimals = props.decimals?.(draft) ?? 2;
  return (
    <>
      {(!isProduct || columns.description) && (
        <Field
          label={t(kind === "section" || kind === "note" ? kind : "description")}
          value={draft.label}
          onChangeText={(label) => change({ label })}
          multiline={kind !== "section"}
          maxLength={kind === "section" ? 200 : 1000}
          autoCapitalize="sentences"
        />
      )}
      {!isText(line) && (
        <>
          <NumberField
            label={t("quantity")}
            value={draft.quantity}
            onChange={(quantity) => change({ quantity })}
            onEmpty={(typed, former) => change({ quantity: typed.trim() ? Number.NaN : (former ?? line.quantity) })}
            error={Number.isNaN(draft.quantity) ? t("needQuantity") : undefined}
            min={1 / 10 ** decimals}
            countMin={1}
            decimals={decimals}
          />
          {currency !== undefined && (!isProduct || columns.price) && (
            <MoneyField
              label={t("price")}
              hint={isProduct ? t("priceHint", { price: format(listPrice, currency) }) : undefined}
              currency={currency}
              value={price}
              // What can't be read as an amount is not an empty field, which stands for the list price.
              onChange={(next, typed) => setPrice(next === null && typed.trim() ? Number.NaN : next)}
            />
          )}
          {columns.discount && (
            <NumberField
              label={t("discount")}
              value={draft.discount}
              onChange={(discount) => change({ discount })}
              onEmpty={() => change({ discount: 0 })}
              max={100}
              step={5}
              decimals={2}
              unit={t("discountUnit")}
            />
          )}
          {isProduct && columns.uom && uom && (
            <Many2oneField
              space={space}
              kind="uom"
              parent={uom.id}
              preload
              label={t("uom")}
              value={draft.uom ?? null}
              onChange={(next) => change({ uom: next })}
            />
          )}
        </>
      )}
      {extraFields?.(draft, change)}
    </>
  );
}

const styles = StyleSheet.create({ fields: { gap: spacing.lg }, footer: { gap: spacing.sm } });
