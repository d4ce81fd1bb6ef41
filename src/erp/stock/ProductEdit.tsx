import { useLocalSearchParams } from "expo-router";
import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import { type StockProduct, stockProductSchema, stockProductUpdateSchema } from "@/contract/stock";
import { FormScreen, useErpContext, useLookupAll } from "@/erp/framework";
import { useProduct } from "./data";
import { ProductFields } from "./ProductFields";
import { needsNetwork, type ProductFormValues, type ProductScope, productBody, productValuesOf } from "./productValues";

/** Creates and edits: the address of a new product has no id. */
export function ProductEdit() {
  const t = useTranslations("erp.stock.productForm");
  const record = useProduct();
  const { space, data: product } = record;
  const { code } = useLocalSearchParams<{ code?: string }>(); // scanned, and no product's yet
  const context = useErpContext(space).data;
  const isNew = !record.id;
  const tillGroups = useLookupAll(space, { kind: "pos-category" }, isNew).data; // none: no till, or not for this person
  const scope: ProductScope = product
    ? { cost: product.cost !== null, pos: product.pos !== null }
    : { cost: true, pos: !!tillGroups };
  const stored = product?.name ?? "";
  return (
    <FormScreen<ProductFormValues, StockProduct>
      record={record}
      texts="erp.stock.productForm"
      eyebrow={isNew ? t("eyebrow") : stored}
      title={t(isNew ? "newTitle" : "editTitle")}
      saveLabel={t(isNew ? "saveNew" : "saveEdit")}
      closed={({ canEdit, writeDate }) =>
        !(canEdit && writeDate) && { icon: Lock, title: t("noRightTitle"), body: t("noRight") }
      }
      schema={isNew ? stockProductSchema : stockProductUpdateSchema}
      initial={(shown) => productValuesOf(shown, code)}
      body={(values, before) => productBody(values, scope, before)}
      network={(values, before) => (before && needsNetwork(values, before) ? "required" : "queue")}
      label={({ name }) =>
        isNew ? t("queueNew", { name: name.trim() }) : t("queueEdit", { name: name.trim() || stored })
      }
      errorText={(path) => (path === "name" ? t("needName") : undefined)}
      savedMessage={isNew ? ({ name }) => t("created", { name }) : undefined}
    >
      {(form) => (
        <ProductFields
          form={form}
          space={space}
          product={product}
          scope={scope}
          currency={product?.currency ?? context?.company.currency ?? "USD"}
          cdfRate={context?.company.cdfRate}
        />
      )}
    </FormScreen>
  );
}
export { ProductEdit as ProductNew };
