import Boxes from "lucide-react-native/icons/boxes";
import ScanLine from "lucide-react-native/icons/scan-line";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Store from "lucide-react-native/icons/store";
import { useTranslations } from "use-intl";
import type { StockProduct } from "@/contract/stock";
import {
  type Form,
  FormMoney,
  FormPicture,
  FormRelation,
  FormSection,
  FormSwitch,
  FormText,
  PICTURE_SIZE,
} from "@/erp/framework";
import { IconButton } from "@/ui/IconButton";
import { ListGroup } from "@/ui/ListGroup";
import { useScanner } from "@/ui/scanner/useScanner";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { ProductImage } from "./ProductImage";
import { BARCODE_MAX, type ProductFormValues, type ProductScope } from "./productValues";

type ProductForm = { form: Form<ProductFormValues> };
type ProductFieldsProps = ProductForm & {
  space: string;
  product?: StockProduct; // none: a new one
  scope: ProductScope;
  currency: string;
  cdfRate?: number | null;
};

export function ProductFields({ form, space, product, scope, currency, cdfRate }: ProductFieldsProps) {
  const t = useTranslations("erp.stock.productForm");
  const money = { currency, cdfRate: currency === "USD" ? cdfRate : undefined };
  const isStored = !!product; // then the space has a category, a unit and a cost, and an update can't take them off
  return (
    <>
      <FormPicture form={form} name="photo">
        {(uri) =>
          uri || product?.hasImage ? (
            <ProductImage
              space={space}
              id={product?.id ?? null}
              hasImage={!!product?.hasImage}
              version={product?.imageVersion}
              uri={uri}
              size={PICTURE_SIZE}
            />
          ) : null
        }
      </FormPicture>
      <FormText form={form} name="name" required />
      <FormSection title={t("prices")}>
        <FormMoney form={form} name="salePrice" {...money} />
        {scope.cost && (
          <FormMoney
            form={form}
            name="cost"
            hint={t(product ? "costEditHint" : "costHint")}
            required={isStored}
            {...money}
          />
        )}
      </FormSection>
      <FormSection title={t("classification")}>
        <FormRelation
          form={form}
          name="categoryId"
          text="category"
          hint={product ? "" : undefined}
          kind="product-category"
          preload
          required={isStored}
        />
        <FormRelation
          form={form}
          name="uomId"
          text="uom"
          hint={t(product ? "uomEditHint" : "uomHint")}
          kind="uom"
          parent={product?.uomId ?? undefined}
          preload
          required={isStored}
        />
      </FormSection>
      <Codes form={form} />
      <Usage form={form} isNew={!product} />
      {scope.pos && <Till form={form} />}
    </>
  );
}

function Codes({ form }: ProductForm) {
  const t = useTranslations("erp.stock.productForm");
  const { scan } = useScanner();
  const scanBarcode = async () => {
    const result = await scan({ title: t("scanBarcode"), hint: t("scanBarcodeHint") });
    if (result) form.set("barcode", result.code.trim().slice(0, BARCODE_MAX));
  };
  return (
    <FormSection title={t("codes")}>
      <FormText
        form={form}
        name="barcode"
        kind="digits"
        trailing={<IconButton icon={ScanLine} label={t("scanBarcode")} variant="ghost" onPress={scanBarcode} />}
      />
      <FormText form={form} name="code" kind="code" />
    </FormSection>
  );
}

function Usage({ form, isNew }: ProductForm & { isNew: boolean }) {
  const t = useTranslations("erp.stock.productForm");
  const { stockable } = form.values;
  return (
    <FormSection title={t("usage")}>
      <ListGroup>
        <FormSwitch form={form} name="stockable" icon={Boxes} hint={t(stockable ? "stockableOn" : "stockableOff")} />
        <FormSwitch form={form} name="saleOk" icon={ShoppingBag} />
        <FormSwitch form={form} name="purchaseOk" icon={ShoppingCart} />
      </ListGroup>
      {!isNew && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("stockableEditHint")}
        </T>
      )}
    </FormSection>
  );
}

function Till({ form }: ProductForm) {
  const t = useTranslations("erp.stock.productForm");
  return (
    <FormSection title={t("pos")}>
      <ListGroup>
        <FormSwitch form={form} name="availableInPos" icon={Store} />
      </ListGroup>
      {form.values.availableInPos && (
        <FormRelation form={form} name="posCategoryIds" text="posCategories" kind="pos-category" multiple preload />
      )}
    </FormSection>
  );
}
