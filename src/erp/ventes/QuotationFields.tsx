import { useTranslations } from "use-intl";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import type { SaleOrder } from "@/contract/ventes";
import { useDates } from "@/core/dates";
import {
  type Form,
  FormDate,
  FormLines,
  FormRelation,
  FormText,
  useCompanyName,
  type useSalesCatalog,
  useSpace,
} from "@/erp/framework";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useToday } from "@/ui/useToday";
import type { Lead } from "./QuotationEdit";
import type { QuotationFormValues } from "./quotationValues";

type QuotationFieldsProps = {
  form: Form<QuotationFormValues>;
  order?: SaleOrder; // none: a new one
  lead?: Lead;
  currency: string;
  cdfRate?: number | null;
  catalog: ReturnType<typeof useSalesCatalog>;
};

export function QuotationFields({ form, order, lead, currency, cdfRate, catalog }: QuotationFieldsProps) {
  const t = useTranslations("erp.ventes.new");
  const edit = useTranslations("erp.ventes.edit");
  const { format } = useMoneyFormat();
  const { partnerId } = form.values;
  const isOtherCustomer = order && partnerId?.id !== order.partner.id;
  return (
    <>
      <FormRelation
        form={form}
        name="partnerId"
        text="customer"
        kind="partner"
        filter="customer"
        preload
        required
        hint={isOtherCustomer ? edit("customerHint") : ""}
      />
      {lead && <Note text={lead.name ? t("fromLead", { name: lead.name }) : t("fromLeadUnnamed")} />}
      <FormLines
        form={form}
        name="lines"
        currency={currency}
        cdfRate={cdfRate}
        products={catalog.source}
        allow={{ section: true, note: true }}
        header={<SlipHead values={form.values} order={order} />}
      />
      {!order && catalog.isUnseen && <Note text={t("catalogOffline")} />}
      {order && <Note text={edit("estimateHint", { total: format(order.total.amount, order.total.currency) })} />}
      <FormDate form={form} name="validityDate" text="validity" min="today" />
      <FormText form={form} name="customerRef" kind="code" />
      <FormText form={form} name="note" kind="long" />
    </>
  );
}

const Note = ({ text }: { text: string }) => (
  <T variant="small" color={colors.mutedForeground}>
    {text}
  </T>
);

function SlipHead({ values, order }: { values: QuotationFormValues; order?: SaleOrder }) {
  const t = useTranslations("erp.ventes.order");
  const dates = useDates();
  const space = useSpace();
  const company = useCompanyName(space);
  const today = useToday();
  const { partnerId, validityDate } = values;
  return (
    <>
      <SlipHeader
        kind={t("quotation")}
        reference={order?.reference}
        issuer={order?.issuer.name ?? company}
        issuerDetail={order ? (order.issuer.detail ?? undefined) : `${space}.${SPACE_DOMAIN}`}
      />
      <SlipFields>
        <SlipField label={t("customer")} value={partnerId?.label ?? "—"} />
        <SlipFieldStack>
          <SlipField num label={t("date")} value={dates.short(order?.date ?? today)} />
          {validityDate && <SlipField num label={t("validUntil")} value={dates.short(validityDate)} />}
        </SlipFieldStack>
      </SlipFields>
    </>
  );
}
