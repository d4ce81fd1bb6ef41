import { type ReactNode, useState } from "react";
import { AccessibilityInfo, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { ERP_LINES_MAX, money } from "@/contract/fields";
import { useErrorText } from "@/core/errorText";
import { useLatest } from "@/erp/framework/useLatest";
import { useSheet } from "@/erp/framework/useSheet";
import { useScanner } from "@/ui/scanner/useScanner";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider } from "@/ui/slip/Slip";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { EditorRow } from "./EditorRow";
import { LineBar } from "./LineBar";
import { LineSheet } from "./LineSheet";
import {
  type EditorLine,
  estimateLines,
  type LineEstimate,
  type LineProduct,
  newLine,
  withProduct,
} from "./lineValues";
import { ProductPicker } from "./ProductPicker";
import { findByCode, type ProductSource } from "./products";

/** Fields of a product's line, besides its quantity. */
export type LineColumns = Record<"price" | "discount" | "uom" | "description", boolean>;
type Amounts = { mode?: "amounts"; currency: string; cdfRate?: number | null };
type Quantities = { mode: "quantities"; currency?: undefined; cdfRate?: undefined };

/** What a form says of its lines. */
export type Lines = (Amounts | Quantities) & {
  products: ProductSource;
  header?: ReactNode;
  columns?: Partial<LineColumns>;
  allow?: { label?: boolean; section?: boolean; note?: boolean }; // besides products
  max?: number;
  readOnly?: boolean;
  decimals?(line: EditorLine): number; // that its unit measures; 2
  estimate?(lines: EditorLine[]): LineEstimate;
  extraFields?(line: EditorLine, change: (patch: Partial<EditorLine>) => void): ReactNode;
};
export type LineEditorProps = Lines & {
  space: string;
  lines: EditorLine[];
  onChange(lines: EditorLine[]): void;
  error?: string;
};

type Editing = { line: EditorLine; isNew: boolean };

const COLUMNS: Record<"amounts" | "quantities", LineColumns> = {
  amounts: { price: true, discount: true, uom: false, description: false },
  quantities: { price: false, discount: false, uom: true, description: false },
};

/** The lines of a document, on its paper: products picked or scanned, free lines, sections and notes. */
export function LineEditor(props: LineEditorProps) {
  const { space, lines, products, currency, header, readOnly, error, max = ERP_LINES_MAX } = props;
  const t = useTranslations("app.form.lines");
  const picking = useSheet();
  const editing = useSheet<Editing>();
  const { add, scan, isScanning } = useAdding(props, picking.onClose);
  const open = useLatest((line: EditorLine) => editing.open({ line, isNew: false }));
  const save = (line: EditorLine) => {
    editing.onClose();
    if (lines.some(({ key }) => key === line.key))
      props.onChange(lines.map((other) => (other.key === line.key ? line : other)));
    else if (lines.length < max) props.onChange([...lines, line]);
    else toast.show({ message: t("max", { max }), tone: "danger" });
  };
  const remove = ({ key }: EditorLine) => {
    editing.onClose();
    props.onChange(lines.filter((line) => line.key !== key));
  };
  const columns = { ...COLUMNS[props.mode ?? "amounts"], ...props.columns };
  const priced = currency === undefined ? { ...columns, price: false, discount: false } : columns;
  return (
    <View style={styles.editor}>
      <Slip>
        {header && (
          <>
            {header}
            <SlipDivider />
          </>
        )}
        <View style={styles.lines}>
          {lines.map((line) => (
            <EditorRow key={line.key} line={line} currency={currency} onPress={readOnly ? undefined : open} />
          ))}
          {!lines.length && (
            <T variant="small" color={colors.mutedForeground}>
              {t("empty")}
            </T>
          )}
        </View>
        {currency !== undefined && <Totals {...props} currency={currency} />}
      </Slip>
      {!readOnly && (
        <LineBar
          allow={props.allow}
          isPriced={currency !== undefined}
          isFull={lines.length >= max}
          max={max}
          isScanning={isScanning}
          onAdd={picking.open}
          onScan={scan}
          onNew={(kind) => editing.open({ line: newLine(kind), isNew: true })}
        />
      )}
      {error && (
        <T variant="small" color={colors.danger} role="alert" aria-live="assertive">
          {error}
        </T>
      )}
      {!readOnly && (
        <>
          <ProductPicker
            visible={picking.visible}
            onClose={picking.onClose}
            source={products}
            currency={currency ?? null}
            onPick={add}
            onScan={scan}
          />
          {editing.subject && (
            <LineSheet
              key={editing.opening} // begins with the line as it is, whatever an abandoned one had changed
              {...editing.subject}
              sheet={editing}
              space={space}
              columns={priced}
              currency={currency}
              extraFields={props.extraFields}
              decimals={props.decimals}
              onSave={save}
              onRemove={remove}
            />
          )}
        </>
      )}
    </View>
  );
}

/** Adds what is picked or scanned. A search behind a scan may last: its product joins the lines as they are then. */
function useAdding({ lines, products, onChange, max = ERP_LINES_MAX }: LineEditorProps, closePicker: () => void) {
  const t = useTranslations("app.form.lines");
  const errorText = useErrorText();
  const { scan } = useScanner();
  const [isScanning, setScanning] = useState(false);
  const refuse = (message: string) => toast.show({ message, tone: "danger", about: "scan" });
  const add = useLatest((product: LineProduct): boolean => {
    closePicker();
    const more = withProduct(lines, product, max);
    if (!more) refuse(t("max", { max }));
    else {
      toast.clear("scan");
      onChange(more);
    }
    return !!more;
  });

  async function scanProduct(): Promise<void> {
    closePicker();
    const read = await scan({ title: t("scan") });
    if (!read) return;
    const product = await findByCode(products, read.code);
    if (!product) refuse(t("unknownCode", { code: read.code }));
    else if (add(product)) AccessibilityInfo.announceForAccessibility(t("added", { name: product.label }));
  }
  return {
    add,
    isScanning,
    scan: async () => {
      if (isScanning) return;
      setScanning(true);
      await scanProduct().catch((failure) => refuse(errorText(failure)));
      setScanning(false);
    },
  };
}

function Totals({
  lines,
  currency,
  cdfRate,
  estimate = estimateLines,
}: Pick<LineEditorProps, "lines" | "cdfRate" | "estimate"> & { currency: string }) {
  const t = useTranslations("app.form.lines");
  const { format } = useMoneyFormat();
  const { untaxed, taxes, total } = estimate(lines);
  return (
    <>
      <SlipDivider />
      <View style={styles.sums}>
        <LeaderRow muted label={t("untaxed")} value={format(untaxed, currency)} />
        {taxes !== 0 && <LeaderRow muted label={t("taxes")} value={format(taxes, currency)} />}
      </View>
      <SlipDivider solid />
      <SlipTotal label={t("total")} {...money(total, currency, cdfRate)} caption={t("estimate")} />
    </>
  );
}

const styles = StyleSheet.create({
  editor: { gap: spacing.md },
  lines: { gap: 4 },
  sums: { gap: 8 },
});
