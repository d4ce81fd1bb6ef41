import { useLocalSearchParams } from "expo-router";
import { useTranslations } from "use-intl";
import { type ManufacturingOrder, manufacturingOrderCreateSchema } from "@/contract/fabrication";
import type { LookupOption } from "@/contract/fields";
import { recordId } from "@/core/links/addressParams";
import {
  type Form,
  FormDate,
  FormNumber,
  FormRelation,
  FormScreen,
  filled,
  useInitialOption,
  useQuantity,
  useSpace,
} from "@/erp/framework";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useDefaultBom, useProduction } from "./data";

type NewProductionValues = {
  productId: LookupOption | null;
  bomId: LookupOption | null;
  quantity: number | null;
  uomId: LookupOption | null;
  dateStart: string | null;
  userId: LookupOption | null;
};

/** A draft, for a product and a bill of materials that the address may name. */
export function ProductionNew() {
  const t = useTranslations("erp.fabrication.new");
  const number = useQuantity();
  const record = useProduction();
  const { space } = record;
  const asked = useLocalSearchParams<{ product?: string; bom?: string }>();
  const product = useInitialOption(space, { kind: "product", filter: "manufacture" }, recordId(asked.product));
  const bom = useInitialOption(space, { kind: "bom" }, recordId(asked.bom));
  const bomId = product.option && bom.option;
  return (
    <FormScreen<NewProductionValues, ManufacturingOrder>
      record={record}
      texts="erp.fabrication.new"
      eyebrow={t("eyebrow")}
      title={t("title")}
      saveLabel={t("save")}
      right="create"
      tellsId
      ready={product.ready && bom.ready}
      schema={manufacturingOrderCreateSchema}
      initial={() => ({
        productId: product.option,
        bomId,
        quantity: Number(bomId?.extra?.qty) || 1,
        uomId: null,
        dateStart: null,
        userId: null,
      })}
      body={filled}
      label={({ quantity, productId }) =>
        t("queueLabel", { quantity: number(quantity ?? 0), product: productId?.label ?? "" })
      }
      errorText={(path) => {
        if (path === "productId") return t("needProduct");
        if (path === "bomId") return t("bomRefused");
        return path === "quantity" ? t("needQuantity") : undefined;
      }}
      savedMessage={({ reference }) => t("saved", { reference })}
    >
      {(form) => <NewProductionFields form={form} />}
    </FormScreen>
  );
}

function NewProductionFields({ form }: { form: Form<NewProductionValues> }) {
  const t = useTranslations("erp.fabrication.new");
  const { productId: product, bomId: bom, uomId } = form.values;
  const usual = useDefaultBom(useSpace(), product?.id);
  const textOf = (option: LookupOption | null, name: string) => option?.extra?.[name] as string | undefined;
  const uom = uomId?.label ?? textOf(bom, "uom") ?? (bom ? undefined : usual?.uom) ?? textOf(product, "uom");
  const unitId = Number(product?.extra?.uomId) || undefined;
  const bomHint = () => {
    if (!product || bom || usual === undefined) return "";
    return usual ? t("bomDefault", { bom: usual.reference || usual.product }) : t("bomNone");
  };
  return (
    <>
      <FormRelation
        form={form}
        name="productId"
        text="product"
        kind="product"
        filter="manufacture"
        preload
        required
        onChange={() => {
          form.set("bomId", null);
          form.set("uomId", null);
        }}
      />
      <FormRelation
        form={form}
        name="bomId"
        text="bom"
        kind="bom"
        parent={product?.id}
        preload
        disabled={!product}
        hint={bomHint()}
      />
      <FormNumber form={form} name="quantity" required decimals={3} unit={uom} />
      <FormRelation
        form={form}
        name="uomId"
        text="uom"
        placeholder={uom ? t("uomPlaceholder", { uom }) : "—"}
        kind="uom"
        parent={unitId}
        preload
        disabled={!unitId}
      />
      <FormDate form={form} name="dateStart" placeholder={t("datePlaceholder")} hint={t("dateHint")} />
      <FormRelation form={form} name="userId" text="responsible" kind="user" preload />
      <T variant="small" color={colors.mutedForeground}>
        {t("draftHint")}
      </T>
    </>
  );
}
