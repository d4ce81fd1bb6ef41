import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import { type ManufacturingOrder, manufacturingOrderUpdateSchema } from "@/contract/fabrication";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import {
  type Form,
  FormDate,
  FormLines,
  FormNumber,
  FormRelation,
  FormScreen,
  useQuantity,
  useSpace,
} from "@/erp/framework";
import { SlipDivider } from "@/ui/slip/Slip";
import { SlipField, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { componentProducts, useProduction } from "./data";
import {
  componentDecimals,
  linesFor,
  type ProductionValues,
  productionBody,
  productionValuesOf,
} from "./productionValues";

export function ProductionEdit() {
  const t = useTranslations("erp.fabrication.edit");
  const errors = useTranslations("errors");
  const record = useProduction();
  const reference = record.data?.reference ?? "";
  return (
    <FormScreen<ProductionValues, ManufacturingOrder>
      record={record}
      texts="erp.fabrication.edit"
      eyebrow={reference}
      title={t("title")}
      closed={({ canEdit, state }) => {
        const isEditable = state === "draft" || state === "confirmed";
        return !canEdit && { icon: Lock, title: isEditable ? errors("odoo_access_denied") : t("locked") };
      }}
      schema={manufacturingOrderUpdateSchema}
      initial={(order) => productionValuesOf(order!)}
      body={productionBody}
      network={() => (record.data?.state === "draft" ? "queue" : "required")}
      label={() => t("queueLabel", { reference })}
      errorText={(path) => {
        if (path === "quantity") return t("needQuantity");
        return path.startsWith("lines") ? t("linesRefused") : undefined;
      }}
      savedMessage={(saved) => t("saved", { reference: saved.reference })}
    >
      {(form) => <ProductionFields form={form} order={record.data!} />}
    </FormScreen>
  );
}

type ProductionFieldsProps = { form: Form<ProductionValues>; order: ManufacturingOrder };

function ProductionFields({ form, order }: ProductionFieldsProps) {
  const t = useTranslations("erp.fabrication.edit");
  const space = useSpace();
  const { state, productId, uom, decimals = 2 } = order;
  const { quantity, basis } = form.values;
  const isDraft = state === "draft";
  return (
    <>
      <FormNumber
        form={form}
        name="quantity"
        required
        decimals={decimals}
        unit={uom}
        onChange={(next) => {
          const lines = linesFor(next, basis);
          if (lines) form.set("lines", lines);
        }}
      />
      <FormDate form={form} name="dateStart" hint={t("dateHint")} required />
      <FormRelation form={form} name="userId" text="responsible" kind="user" preload required />
      <FormLines
        form={form}
        name="lines"
        mode="quantities"
        columns={{ uom: isDraft }}
        decimals={componentDecimals}
        products={componentProducts(space, productId)}
        header={<SlipHead order={order} quantity={quantity} />}
        onChange={(lines) => form.set("basis", { quantity, lines, isEdited: true })}
      />
      {!isDraft && (
        <T variant="small" color={colors.mutedForeground}>
          {t("confirmedHint")}
        </T>
      )}
    </>
  );
}

function SlipHead({ order, quantity }: { order: ManufacturingOrder; quantity: number }) {
  const t = useTranslations("erp.fabrication.detail");
  const number = useQuantity();
  const space = useSpace();
  const { reference, company, product, uom, decimals } = order;
  return (
    <>
      <SlipHeader kind={t("kind")} reference={reference} issuer={company} issuerDetail={`${space}.${SPACE_DOMAIN}`} />
      <SlipDivider />
      <SlipFields>
        <SlipField label={t("product")} value={product} />
        <SlipField label={t("toProduce")} value={`${number(quantity, decimals)}\u00a0${uom}`} />
      </SlipFields>
    </>
  );
}
