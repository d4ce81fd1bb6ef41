import ClipboardPen from "lucide-react-native/icons/clipboard-pen";
import Pencil from "lucide-react-native/icons/pencil";
import { useTranslations } from "use-intl";
import type { StockOrderpoint, StockProduct, StockProductLocation } from "@/contract/stock";
import { openRecord, type RecordAction, RecordLinks, RecordScreen, StateScreen, useSheet } from "@/erp/framework";
import { dots } from "@/ui/say";
import { CountSheet } from "./CountSheet";
import { useProduct, useStockLinkTargets, useStockLocations } from "./data";
import { OrderpointSheet } from "./OrderpointSheet";
import { ProductFigures, ProductIdentity } from "./ProductFigures";
import { ProductForecast, ProductPlaces, ProductRules } from "./ProductStock";
import type { CountTarget } from "./useCounts";

export function ProductDetailScreen() {
  const t = useTranslations("erp.stock.product");
  const record = useProduct();
  const { space, data: product, pending } = record;
  const count = useSheet<CountTarget>();
  const rule = useSheet<StockOrderpoint>();
  const place = useCountPlace(space, product);
  const targets = useStockLinkTargets();
  if (!product) return <StateScreen record={record} label={t("label")} />;

  const { id, name, code, barcode, stockable, canEdit, canManageOrderpoints } = product;
  const openCount = (one: StockProductLocation) => count.open(targetOf(product, one));
  const actions: RecordAction[] = [
    {
      key: "count",
      label: t("count"),
      icon: ClipboardPen,
      tone: "primary",
      hidden: !stockable || !place,
      onPress: () => place && openCount(place),
    },
    {
      key: "edit",
      label: t("edit"),
      icon: Pencil,
      tone: stockable && place ? "secondary" : "primary",
      hidden: !canEdit || pending,
      onPress: () => openRecord(space, "product", id, "modifier"),
    },
  ];
  return (
    <>
      <RecordScreen record={record} title={name} eyebrow={dots(code, barcode) || t("label")} actions={actions}>
        <ProductIdentity space={space} product={product} />
        <ProductFigures product={product} />
        <ProductPlaces product={product} onCount={openCount} />
        <ProductRules space={space} product={product} onOpen={rule.open} />
        <ProductForecast space={space} product={product} />
        <RecordLinks links={product.links} targets={targets} />
      </RecordScreen>
      <CountSheet space={space} sheet={count} />
      <OrderpointSheet
        space={space}
        sheet={rule}
        read={record.key}
        rules={product.orderpoints}
        canManage={canManageOrderpoints}
      />
    </>
  );
}

/** Where the product is counted: where it lies first, or where it would lie. */
function useCountPlace(space: string, product?: StockProduct): StockProductLocation | undefined {
  const [first] = useStockLocations(space).data ?? [];
  const empty = first && { locationId: first.id, location: first.name, quantity: 0, reserved: 0, counted: null };
  return product?.locations[0] ?? empty;
}

const targetOf = (
  { id, name, code, uom, decimals }: StockProduct,
  { locationId, location, quantity, counted }: StockProductLocation,
): CountTarget => ({
  quantId: null,
  productId: id,
  product: name,
  code,
  uom,
  decimals,
  locationId,
  location,
  onHand: quantity,
  counted,
});
