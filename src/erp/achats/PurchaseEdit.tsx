import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import { isPurchaseEditable, type PurchaseOrder, purchaseCreateSchema, purchaseUpdateSchema } from "@/contract/achats";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useDates } from "@/core/dates";
import {
  estimateLines,
  type Form,
  FormDate,
  FormLines,
  FormRelation,
  FormScreen,
  FormText,
  purchaseProducts,
  useErpContext,
  useSpace,
  useVendorPrices,
} from "@/erp/framework";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { usePurchase } from "./data";
import { type PurchaseFormValues, purchaseBody, purchaseValuesOf } from "./purchaseValues";

/** Creates and edits requests for quotation: the address of a new one has no id. */
export function PurchaseEdit() {
  const t = useTranslations("erp.achats.form");
  const made = useTranslations("erp.achats.new");
  const edit = useTranslations("erp.achats.edit");
  const errors = useTranslations("errors");
  const { format } = useMoneyFormat();
  const record = usePurchase();
  const { space, data: purchase } = record;
  const isNew = !record.id;
  const context = useErpContext(space).data;
  const currency = purchase?.total.currency ?? context?.company.currency ?? "USD";
  const refused = { icon: Lock, title: errors("odoo_access_denied") };
  return (
    <FormScreen<PurchaseFormValues, PurchaseOrder>
      record={record}
      tellsId
      texts="erp.achats.form"
      eyebrow={isNew ? made("eyebrow") : purchase?.reference}
      title={isNew ? made("title") : edit("title")}
      saveLabel={isNew ? made("save") : undefined}
      creation="purchase"
      closed={({ canEdit, state }) =>
        !canEdit && (isPurchaseEditable(state) ? refused : { icon: Lock, title: edit("locked") })
      }
      schema={isNew ? purchaseCreateSchema : purchaseUpdateSchema}
      initial={purchaseValuesOf}
      body={purchaseBody}
      label={({ vendorId, lines }) =>
        isNew
          ? made("queueLabel", {
              vendor: vendorId?.label ?? "",
              amount: format(estimateLines(lines).total, currency),
            })
          : edit("queueLabel", { reference: purchase?.reference ?? "" })
      }
      errorText={(path) => {
        if (path === "vendorId") return t("needVendor");
        if (path === "lines") return t("needLines");
        if (/^lines\.\d+\.quantity$/.test(path)) return t("needQuantity");
        return path.startsWith("lines.") ? t("linesRefused") : undefined;
      }}
      savedMessage={({ reference }) => (isNew ? made("saved", { reference }) : edit("saved", { reference }))}
    >
      {(form) => <PurchaseFields form={form} purchase={purchase} currency={currency} />}
    </FormScreen>
  );
}
export { PurchaseEdit as PurchaseNew };

type PurchaseFieldsProps = { form: Form<PurchaseFormValues>; purchase?: PurchaseOrder; currency: string };

function PurchaseFields({ form, purchase, currency }: PurchaseFieldsProps) {
  const t = useTranslations("erp.achats.form");
  const space = useSpace();
  const cdfRate = useErpContext(space).data?.company.cdfRate;
  const buying = { vendor: form.values.vendorId?.id, currency, cdfRate };
  const priceAnew = useVendorPrices(space, form, buying);
  return (
    <>
      <FormRelation
        form={form}
        name="vendorId"
        onChange={priceAnew}
        text="vendor"
        kind="partner"
        filter="vendor"
        preload
        required
      />
      <FormLines
        form={form}
        name="lines"
        currency={currency}
        cdfRate={cdfRate}
        products={purchaseProducts(space, buying)}
        allow={{ section: true, note: true }}
        header={<SlipHead values={form.values} purchase={purchase} />}
      />
      <T variant="small" color={colors.mutedForeground}>
        {t("priceHint")}
      </T>
      <FormDate
        form={form}
        name="datePlanned"
        text="date"
        min={purchase ? undefined : "today"}
        clearable={!purchase} // an update without a date leaves the stored one
      />
      <FormText form={form} name="vendorReference" text="reference" kind="code" />
    </>
  );
}

function SlipHead({ values, purchase }: { values: PurchaseFormValues; purchase?: PurchaseOrder }) {
  const t = useTranslations("erp.achats.detail");
  const dates = useDates();
  const space = useSpace();
  const company = useErpContext(space).data?.company.name;
  const { vendorId, datePlanned, vendorReference } = values;
  return (
    <>
      <SlipHeader
        kind={t("kind.rfq")}
        reference={purchase?.reference}
        issuer={company}
        issuerDetail={`${space}.${SPACE_DOMAIN}`}
      />
      <SlipFields>
        <SlipField label={t("vendor")} value={vendorId?.label ?? "—"} />
        <SlipFieldStack>
          {datePlanned && <SlipField num label={t("planned")} value={dates.short(datePlanned)} />}
          {vendorReference.trim() && <SlipField mono label={t("vendorReference")} value={vendorReference.trim()} />}
        </SlipFieldStack>
      </SlipFields>
    </>
  );
}
