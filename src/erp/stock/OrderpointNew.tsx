import { useQueryClient } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import { type StockOrderpoint, type StockProduct, stockOrderpointSchema } from "@/contract/stock";
import { FormNumber, FormRelation, FormScreen, useSpace } from "@/erp/framework";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { stockKey } from "./data";

type RuleValues = {
  productId: LookupOption | null;
  locationId: LookupOption | null;
  min: number | null;
  max: number | null;
};

const USUAL_DECIMALS = 2;

/** A new reorder rule: for the product that the address names, if this phone knows it. */
export function OrderpointNew() {
  const t = useTranslations("erp.stock.reappro");
  const space = useSpace();
  const { article } = useLocalSearchParams<{ article?: string }>();
  const client = useQueryClient();
  const [product] = useState(() => client.getQueryData<StockProduct>(stockKey(space, "product", Number(article))));
  const numbers = { decimals: product?.decimals ?? USUAL_DECIMALS };
  return (
    <FormScreen<RuleValues, StockOrderpoint>
      record={{
        path: `/erp/${space}/stock/orderpoints`,
        key: stockKey(space, "orderpoint", 0),
        refresh: [stockKey(space, "orderpoints"), stockKey(space, "product")],
        list: `/erp/${space}/stock/reappro`,
      }}
      texts="erp.stock.reappro"
      eyebrow={t("eyebrow")}
      title={t("newTitle")}
      saveLabel={t("saveNew")}
      schema={stockOrderpointSchema}
      initial={() => ({ productId: product ? optionOf(product) : null, locationId: null, min: null, max: null })}
      body={({ productId, locationId, min, max }) => ({
        productId: productId?.id,
        locationId: locationId?.id,
        min: min ?? 0,
        max: max ?? 0,
      })}
      label={({ productId }) => t("queuedNew", { product: productId?.label ?? "" })}
      savedMessage={(rule) => t("created", { product: rule.product })}
      errorText={(path, _, { max }) => {
        if (path === "productId") return t("needProduct");
        if (path === "locationId") return t("needInternal");
        return path === "max" && !Number.isNaN(max) ? t("maxBelowMin") : undefined;
      }}
    >
      {(form, { productId }) => {
        const uom = productId?.extra?.uom;
        const unit = typeof uom === "string" ? uom : undefined;
        return (
          <>
            <FormRelation form={form} name="productId" text="product" kind="product" filter="storable" required />
            <FormRelation form={form} name="locationId" text="location" kind="location" filter="internal" preload />
            <FormNumber form={form} name="min" {...numbers} unit={unit} />
            <FormNumber form={form} name="max" {...numbers} unit={unit} />
            <T variant="caption" color={colors.mutedForeground}>
              {t("newHint")}
            </T>
          </>
        );
      }}
    </FormScreen>
  );
}

const optionOf = ({ id, name, code, uom }: StockProduct): LookupOption => ({
  id,
  label: name,
  detail: code,
  extra: { uom },
});
