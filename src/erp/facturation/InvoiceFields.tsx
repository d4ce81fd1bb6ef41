import { useQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import type { InvoiceDetail, PaymentTerm } from "@/contract/facturation";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useDates } from "@/core/dates";
import {
  type Form,
  FormChoice,
  FormDate,
  FormLines,
  FormPhoto,
  FormRelation,
  FormText,
  linesIn,
  useErpContext,
  useSpace,
  useVendorPrices,
} from "@/erp/framework";
import { erpRead } from "@/offline/reads";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { documentKeys } from "./documentKind";
import type { InvoiceFormKind, InvoiceFormValues } from "./invoiceValues";
import { LineTaxesField } from "./LineTaxesField";
import { type Pricing, useInvoiceProducts, useUsualCurrency } from "./useInvoiceProducts";

type InvoiceFieldsProps = {
  form: Form<InvoiceFormValues>;
  document: InvoiceFormKind;
  invoice?: InvoiceDetail; // none: a new one
};

/** The fields of a customer's invoice. A vendor's bill has others. */
export function InvoiceFields({ form, document, invoice }: InvoiceFieldsProps) {
  const t = useTranslations("erp.facturation.new");
  const sales = useTranslations("erp.ventes.new");
  const texts = useTranslations("erp.facturation.invoice");
  const space = useSpace();
  const company = useErpContext(space).data?.company;
  const usual = useUsualCurrency(space, document.side);
  const { partnerId, currencyId } = form.values;
  const currency = currencyId?.label ?? invoice?.total.currency ?? usual;
  const pricing = { vendor: partnerId?.id, currency, cdfRate: company?.cdfRate };
  const priceAnew = useVendorPrices(space, form, pricing);
  const isVendor = document.side === "vendor";
  return (
    <>
      {isVendor && !invoice && <FormPhoto form={form} name="bill" texts="erp.facturation.bill" />}
      <FormRelation
        form={form}
        name="partnerId"
        onChange={isVendor ? priceAnew : undefined}
        kind="partner"
        filter={document.side}
        preload
        required
        label={texts(document.side)}
        placeholder={isVendor ? t("vendorPlaceholder") : sales("customerPlaceholder")}
      />
      <Lines form={form} document={document} issuer={invoice?.issuer.name ?? company?.name} pricing={pricing} />
      {isVendor && <FormText form={form} name="vendorRef" kind="code" />}
      <FormDate
        form={form}
        name="invoiceDate"
        text={isVendor ? "invoiceDateVendor" : "invoiceDate"}
        max={isVendor ? "today" : undefined}
      />
      {document.kind !== "refund" && <Due form={form} document={document} invoice={invoice} />}
      {isVendor ? <Currency form={form} isNew={!invoice} /> : <FormText form={form} name="customerRef" kind="code" />}
      <FormText form={form} name="note" kind="long" />
    </>
  );
}

type LinesProps = Pick<InvoiceFieldsProps, "form" | "document"> & { issuer?: string; pricing: Pricing };

function Lines({ form, document, issuer, pricing }: LinesProps) {
  const space = useSpace();
  const products = useInvoiceProducts(space, document.side, pricing);
  return (
    <>
      <FormLines
        form={form}
        name="lines"
        currency={pricing.currency}
        cdfRate={pricing.cdfRate}
        products={products.source}
        allow={{ label: true, section: true, note: true }}
        header={<SlipHead values={form.values} document={document} space={space} issuer={issuer} />}
        extraFields={(line, change) =>
          line.kind === "label" && <LineTaxesField space={space} side={document.side} line={line} change={change} />
        }
      />
      {products.note && (
        <T variant="small" color={colors.mutedForeground}>
          {products.note}
        </T>
      )}
    </>
  );
}

type SlipHeadProps = { values: InvoiceFormValues; document: InvoiceFormKind; space: string; issuer?: string };

function SlipHead({ values, document, space, issuer }: SlipHeadProps) {
  const t = useTranslations("erp.facturation.invoice");
  const dates = useDates();
  const { partnerId, invoiceDate, due, dueDate, vendorRef } = values;
  const dueDay = document.kind !== "refund" && due === "date" && dates.short(dueDate);
  return (
    <>
      <SlipHeader
        kind={t(documentKeys({ ...document, status: "draft" }).kind)}
        issuer={issuer}
        issuerDetail={`${space}.${SPACE_DOMAIN}`}
      />
      <SlipFields>
        <SlipFieldStack>
          <SlipField label={t(document.side)} value={partnerId?.label ?? "—"} />
          {vendorRef.trim() && <SlipField mono label={t("vendorRef")} value={vendorRef.trim()} />}
        </SlipFieldStack>
        <SlipFieldStack>
          <SlipField label={t("issued")} value={dates.short(invoiceDate) || t("notIssued")} num={!!invoiceDate} />
          {dueDay && <SlipField num label={t("due")} value={dueDay} />}
        </SlipFieldStack>
      </SlipFields>
    </>
  );
}

/** By the partner's terms, by one of the space's, or on a given day. */
function Due({ form, document, invoice }: InvoiceFieldsProps) {
  const t = useTranslations("erp.facturation.new");
  const space = useSpace();
  const isVendor = document.side === "vendor";
  const { due, invoiceDate } = form.values;
  const terms =
    useQuery(
      erpRead<PaymentTerm[]>(space, ["facturation", "payment-terms"], "facturation/payment-terms", {
        fresh: TERMS_FRESH,
      }),
    ).data ?? [];
  const own = { id: invoice?.paymentTermId, name: invoice?.paymentTerm ?? "" };
  const isMissing = !!own.id && !terms.some(({ id }) => id === own.id);
  const partnerTerms = {
    value: "partner",
    label: t(isVendor ? "duePartnerVendor" : "duePartner"),
    description: t("duePartnerHint"),
  };
  const options = [
    ...(invoice ? [] : [partnerTerms]),
    ...[...(isMissing ? [own] : []), ...terms].map(({ id, name }) => ({ value: `term:${id}`, label: name })),
    { value: "date", label: t("dueDate") },
  ];
  return (
    <>
      <FormChoice form={form} name="due" required options={options} />
      {due === "date" && (
        <FormDate form={form} name="dueDate" required min={invoiceDate ?? (isVendor ? undefined : "today")} />
      )}
    </>
  );
}
const TERMS_FRESH = 600_000; // milliseconds

/** An update without a currency leaves the stored one: there it can be changed, but not cleared. */
function Currency({ form, isNew }: Pick<InvoiceFieldsProps, "form"> & { isNew: boolean }) {
  const t = useTranslations("erp.facturation.new");
  const { currency: company = "USD", cdfRate } = useErpContext(useSpace()).data?.company ?? {};
  const { currencyId, lines } = form.values;
  return (
    <FormRelation
      form={form}
      name="currencyId"
      onChange={(chosen) => form.set("lines", linesIn(chosen?.label ?? company, lines, cdfRate))}
      text="currency"
      kind="currency"
      preload
      required={!isNew}
      placeholder={t("currencyPlaceholder", { currency: company })}
      hint={currencyId && currencyId.label !== company ? t("currencyHint") : ""}
    />
  );
}
