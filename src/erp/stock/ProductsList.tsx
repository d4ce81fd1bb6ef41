import PackageSearch from "lucide-react-native/icons/package-search";
import { useTranslations } from "use-intl";
import type { StockProductItem } from "@/contract/stock";
import { ListScreen, openRecord, openScreen, paramText, useList, useQuantity, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { colors } from "@/ui/theme";
import { productList } from "./data";
import { useScanProduct } from "./useScanProduct";

export function ProductsList() {
  const t = useTranslations("erp.stock.products");
  const space = useSpace();
  const list = useList(productList(space));
  const canCreate = !!list.first?.canCreate;
  const form = `/erp/${space}/stock/articles/nouveau` as const;
  const create = (code: string) => openScreen(`${form}?code=${encodeURIComponent(paramText(code))}`);
  const { scanProduct } = useScanProduct(space, canCreate ? create : undefined);
  return (
    <ListScreen
      list={list}
      texts="erp.stock.products"
      words={{ emptyBody: t("emptyBody") }}
      icon={PackageSearch}
      avatar
      onScan={scanProduct}
      create={canCreate && { to: form, inEmpty: true }}
    >
      {(product) => <ProductRow space={space} product={product} />}
    </ListScreen>
  );
}

function ProductRow({ space, product }: { space: string; product: StockProductItem }) {
  const t = useTranslations("erp.stock.products");
  const quantity = useQuantity();
  const { id, name, code, barcode, uom, decimals, onHand, forecast, stockable } = product;
  const isOut = stockable && onHand <= 0;
  const there = quantity(onHand, decimals);
  const planned = quantity(forecast, decimals);
  const hasPlans = stockable && planned !== there; // as written: sums of decimals differ by less than any unit
  return (
    <ListRow
      avatar={name}
      avatarSquare
      title={name}
      titleLines={2}
      meta={dots(code, barcode)}
      value={stockable ? there : "—"}
      valueColor={isOut ? colors.crimsonInk : undefined}
      valueCaption={stockable ? (hasPlans ? t("forecastShort", { quantity: planned }) : uom) : t("consumable")}
      pill={isOut ? t("outPill") : undefined}
      pillTone="attention"
      onPress={() => openRecord(space, "product", id)}
    />
  );
}
