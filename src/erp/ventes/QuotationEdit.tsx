import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import type { Named } from "@/contract/fields";
import { isSaleQuotation, type SaleOrder, saleQuotationSchema, saleQuotationUpdateSchema } from "@/contract/ventes";
import { recordId } from "@/core/links/addressParams";
import {
  estimateLines,
  FormScreen,
  option,
  placeOf,
  useErpContext,
  useInitialOption,
  useSalesCatalog,
} from "@/erp/framework";
import { read } from "@/offline/reads";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useOrder } from "./data";
import { QuotationFields } from "./QuotationFields";
import { type QuotationFormValues, quotationBody, quotationValuesOf } from "./quotationValues";

/** Creates and edits: the address of a new quotation has no id. */
export function QuotationEdit() {
  const t = useTranslations("erp.ventes.edit");
  const made = useTranslations("erp.ventes.new");
  const errors = useTranslations("errors");
  const { format } = useMoneyFormat();
  const record = useOrder();
  const { space, data: order } = record;
  const isNew = !record.id;
  const start = useStart(space, isNew);
  const company = useErpContext(space).data?.company;
  const catalog = useSalesCatalog(space, { currency: order?.total.currency, cdfRate: company?.cdfRate });
  const currency = order?.total.currency ?? catalog.currency ?? company?.currency ?? "USD";
  return (
    <FormScreen<QuotationFormValues, SaleOrder>
      record={record}
      texts="erp.ventes.new"
      title={isNew ? made("title") : t("title")}
      eyebrow={isNew ? made("eyebrow") : order?.reference}
      saveLabel={made("save")}
      right={isNew ? "create" : "write"}
      ready={start.ready && (isNew || !catalog.isLoading)} // lines that are there need its taxes
      complete={start.complete}
      closed={({ state }, { denied }) =>
        isSaleQuotation(state) ? denied : { icon: Lock, title: errors("sale_not_quotation") }
      }
      schema={isNew ? saleQuotationSchema : saleQuotationUpdateSchema}
      initial={(stored) => {
        const products = stored && stored.total.currency !== catalog.currency ? [] : catalog.source.items;
        return quotationValuesOf(stored, start.customer, products);
      }}
      body={(values, baseline) => quotationBody(values, baseline, start.lead?.id)}
      label={({ partnerId, lines }) => {
        const amount = format(estimateLines(lines).total, currency);
        return isNew
          ? made("queueLabel", { customer: partnerId?.label ?? "", amount })
          : t("queueLabel", { reference: order?.reference ?? "" });
      }}
      errorText={(path) => {
        if (path === "partnerId") return made("needCustomer");
        if (path === "lines") return made("needLines");
        return !isNew && path.startsWith("lines.") ? t("linesRefused") : undefined;
      }}
      savedMessage={({ reference }) => made("saved", { reference })}
    >
      {(form) => (
        <QuotationFields
          form={form}
          order={order}
          lead={start.lead}
          currency={currency}
          cdfRate={company?.cdfRate}
          catalog={catalog}
        />
      )}
    </FormScreen>
  );
}
export { QuotationEdit as QuotationNew };

export type Lead = { id: number; name?: string };

/** What a new quotation begins with: a customer, or an opportunity and its customer. */
function useStart(space: string, isNew: boolean) {
  const asked = useLocalSearchParams<{ partner?: string; lead?: string }>();
  const leadId = (isNew && recordId(asked.lead)) || 0;
  const { key, path } = placeOf(space, "lead", leadId);
  const lead = useQuery(read<{ name: string; partner: Named | null }>(key, path, { when: leadId > 0 }));
  const customer = useInitialOption(
    space,
    { kind: "partner", filter: "customer" },
    isNew ? recordId(asked.partner) : 0,
  );
  return {
    ready: customer.ready && !(lead.isLoading && lead.fetchStatus === "fetching"),
    complete: customer.complete || !!lead.data?.partner,
    customer: option(lead.data?.partner) ?? customer.option,
    lead: leadId ? { id: leadId, name: lead.data?.name } : undefined,
  };
}
