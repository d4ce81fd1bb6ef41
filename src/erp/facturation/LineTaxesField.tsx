import { useTranslations } from "use-intl";
import type { InvoiceSide } from "@/contract/facturation";
import { type EditorLine, Many2oneField } from "@/erp/framework";
import { type LineTaxes, taxesOf, taxPercent } from "./invoiceValues";

type LineTaxesFieldProps = {
  space: string;
  side: InvoiceSide;
  line: EditorLine;
  change(patch: Partial<EditorLine>): void;
};

/** The taxes of a free line. Those of a product are its own. */
export function LineTaxesField({ space, side, line, change }: LineTaxesFieldProps) {
  const t = useTranslations("erp.facturation.new");
  const { taxes, known } = taxesOf(line);
  return (
    <Many2oneField
      space={space}
      kind="tax"
      filter={side === "vendor" ? "purchase" : "sale"}
      preload
      multiple
      optional
      label={t("taxes")}
      hint={t(known ? "taxesHint" : "taxesUnknown")}
      value={taxes}
      onChange={(chosen) =>
        change({ extra: { taxes: chosen, known: true } satisfies LineTaxes, taxPercent: taxPercent(chosen) })
      }
    />
  );
}
