import { useLocalSearchParams } from "expo-router";
import FileText from "lucide-react-native/icons/file-text";
import { useTranslations } from "use-intl";
import { type InvoiceDetail, invoiceCreateSchema, invoiceUpdateSchema } from "@/contract/facturation";
import { todayIso } from "@/core/dates";
import { estimateLines, FormScreen, useInitialOption, useQuantity } from "@/erp/framework";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useInvoice } from "./data";
import { InvoiceFields } from "./InvoiceFields";
import {
  type InvoiceFormKind,
  type InvoiceFormValues,
  invoiceBody,
  invoiceValuesOf,
  newInvoiceValues,
} from "./invoiceValues";
import { useUsualCurrency } from "./useInvoiceProducts";

/** Creates and edits invoices, credit notes and vendors' bills: the address of a new one has no id. */
export function InvoiceEdit() {
  const t = useTranslations("erp.facturation.edit");
  const made = useTranslations("erp.facturation.new");
  const number = useQuantity();
  const asked = useLocalSearchParams<{ partner?: string; type?: string; side?: string }>();
  const record = useInvoice();
  const { space, data: invoice } = record;
  const isNew = !record.id;
  const side = (isNew ? asked.side : invoice?.side) === "vendor" ? "vendor" : "customer";
  const kind = (isNew ? asked.type === "avoir" : invoice?.kind === "refund") ? "refund" : "invoice";
  const document: InvoiceFormKind = { side, kind };
  const partner = useInitialOption(space, { kind: "partner", filter: side }, Number(isNew && asked.partner));
  const texts = useDocumentTexts(space, document, isNew, invoice);
  const stateOf = (key: "pending" | "locked") => ({ icon: FileText, title: t(`${key}Title`), body: t(`${key}Body`) });
  return (
    <FormScreen<InvoiceFormValues, InvoiceDetail>
      record={isNew && side === "vendor" ? { ...record, list: `/erp/${space}/facturation/fournisseurs` } : record}
      texts="erp.facturation.new"
      {...texts}
      saveLabel={isNew ? made("save") : t("save")}
      right={isNew ? "create" : "post"}
      tellsId
      denied={isNew ? {} : { body: t("deniedBody") }}
      ready={partner.ready}
      complete={partner.complete}
      closed={({ editable }, { denied, pending }) =>
        denied ?? (pending ? stateOf("pending") : !editable && stateOf("locked"))
      }
      schema={isNew ? invoiceCreateSchema : invoiceUpdateSchema}
      initial={(read) =>
        read
          ? invoiceValuesOf(read, (percent) => made("taxPercent", { value: number(percent, 4) }))
          : newInvoiceValues(partner.option, side, todayIso())
      }
      body={(values) => invoiceBody(values, document, isNew)}
    >
      {(form) => <InvoiceFields form={form} document={document} invoice={invoice} />}
    </FormScreen>
  );
}
export { InvoiceEdit as InvoiceNew };

/** What the form is called, and what is said of it, for each of the four kinds of document. */
function useDocumentTexts(space: string, { side, kind }: InvoiceFormKind, isNew: boolean, invoice?: InvoiceDetail) {
  const t = useTranslations("erp.facturation.edit");
  const made = useTranslations("erp.facturation.new");
  const sales = useTranslations("erp.ventes.new");
  const { format } = useMoneyFormat();
  const usual = useUsualCurrency(space, side);
  const isVendor = side === "vendor";
  const suffix = `${isVendor ? "Vendor" : ""}${kind === "refund" ? "Refund" : ""}` as const;
  const { partner, reference, editable, total } = invoice ?? {};
  return {
    title: isNew ? made(`title${suffix}`) : t(`title${suffix}`),
    eyebrow: isNew ? made("eyebrow") : (!editable && reference) || partner?.name,
    savedMessage: () => (isNew ? made(`saved${suffix}`) : t("saved")),
    label({ partnerId, currencyId, lines }: InvoiceFormValues): string {
      const name = partnerId?.label ?? partner?.name ?? "";
      const currency = currencyId?.label ?? total?.currency ?? usual;
      const amount = format(estimateLines(lines).total, currency);
      if (!isNew) return t("queueLabel", { partner: name, amount });
      return made(`queueLabel${suffix}`, { customer: name, vendor: name, amount });
    },
    errorText(path: string, _code: string, { dueDate }: InvoiceFormValues): string | undefined {
      if (path === "partnerId") return made(isVendor ? "needVendor" : "needCustomer");
      if (path === "dueDate") return made(dueDate ? "dueBeforeDate" : "needDueDate");
      if (path === "lines") return sales("needLines");
      return path.startsWith("lines.") ? made("needLineFix") : undefined;
    },
  };
}
