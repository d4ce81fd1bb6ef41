import type { LegendListRef } from "@legendapp/list/react-native";
import type { ImageSource } from "expo-image";
import { memo, type ReactNode, type Ref, useEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseCatalog, CaisseProduct } from "@/contract/caisse";
import { apiImage, QueryState, useApiToken } from "@/erp/framework";
import { EmptyState } from "@/ui/EmptyState";
import { FilterChips } from "@/ui/FilterChips";
import { List } from "@/ui/List";
import { ProductTile } from "@/ui/ProductTile";
import { useGutter } from "@/ui/Screen";
import { SkeletonList } from "@/ui/SkeletonList";
import { useFontScale } from "@/ui/T";
import { spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useCartQty } from "../cart/carts";
import { Notice } from "../Notice";
import { matching } from "./findProducts";
import { useFurtherProducts } from "./useFurtherProducts";
import type { Till } from "./useTill";

type ProductGridProps = {
  ref?: Ref<LegendListRef>;
  till: Till;
  search: string;
  reserve: number; // points that the cart hides
  short: boolean; // the keyboard is up
  header: ReactNode;
  onAdd(product: CaisseProduct): void;
  onEdit(product: CaisseProduct): void;
  onCreate?(name?: string): void; // none: the person may not
};

const ALL = "all";
const COLUMNS = 2;
const TILE = { frame: 146, name: 38 }; // points; two lines for the name, so that a row's tiles end on one line

const categoriesOf = ({ categories, products }: CaisseCatalog) => {
  const used = new Set(products.flatMap(({ categoryIds }) => categoryIds));
  return categories.filter(({ id }) => used.has(id)).map(({ id, name }) => ({ value: String(id), label: name }));
};

export function ProductGrid(props: ProductGridProps) {
  const { ref, till, search, reserve, short, header, onAdd, onEdit } = props;
  const t = useTranslations("erp.caisse.sale");
  const { format } = useMoneyFormat();
  const token = useApiToken();
  const gutter = useGutter();
  const [category, setCategory] = useState(ALL);
  const height = TILE.frame + TILE.name * useFontScale() + spacing.sm;
  const { catalog, catalogQuery, cartKey } = till;
  const categories = catalog ? categoriesOf(catalog) : [];
  const options = [{ value: ALL, label: t("all") }, ...categories];
  const known = catalog ? matching(catalog.products, search) : [];
  const further = useFurtherProducts(till, search);
  const others = further.found.filter(({ id }) => !known.some((one) => one.id === id));
  const found = others.length ? [...known, ...others] : known;
  const products = category === ALL ? found : matching(found, "", Number(category));
  // The list leaves its tiles as they were drawn, and a tap must know of the network, the prices and the order of now.
  const latest = useRef({ products, onAdd, onEdit });
  useEffect(() => {
    latest.current = { products, onAdd, onEdit };
  });
  const tapped = (act: "onAdd" | "onEdit", id: number) => {
    const product = latest.current.products.find((one) => one.id === id);
    if (product) latest.current[act](product);
  };
  return (
    <List
      ref={ref}
      data={products}
      numColumns={COLUMNS}
      estimatedItemSize={height}
      getFixedItemSize={() => height} // a list that measures its tiles while the header grows can end in a loop
      extraData={`${cartKey} ${!!token}`} // the first tiles are drawn before the token is known, and then lack their pictures
      renderItem={({ item: { id, name, price, askPrice, imageUrl } }) => (
        <View style={[styles.cell, { height }]}>
          <ProductCell
            id={id}
            name={name}
            price={askPrice ? t("priceFree") : format(price.amount, price.currency)}
            imagePath={imageUrl}
            token={token}
            cartKey={cartKey}
            onAdd={(product) => tapped("onAdd", product)}
            onEdit={(product) => tapped("onEdit", product)}
          />
        </View>
      )}
      ListHeaderComponent={
        <View style={styles.header}>
          {header}
          {categories.length > 0 && !(short && category === ALL) && (
            <FilterChips label={t("categories")} options={options} value={category} onChange={setCategory} />
          )}
        </View>
      }
      ListEmptyComponent={
        <View style={styles.empty}>
          {!catalog ? (
            <QueryState query={catalogQuery} rows={4} />
          ) : further.isAwaited ? (
            <SkeletonList rows={4} />
          ) : (
            <NoProducts
              isEmpty={!catalog.products.length}
              sought={search.trim()}
              category={categories.find(({ value }) => value === category)?.label ?? ""}
              isAll={further.isAll}
              onRetry={further.retry}
              onCreate={further.isAll && !found.length ? props.onCreate : undefined} // another category may have it
            />
          )}
        </View>
      }
      ListFooterComponent={
        products.length > 0 && !further.isAll ? (
          <Notice tone="info" style={styles.footer}>
            {t("catalogTruncated")}
          </Notice>
        ) : null
      }
      contentContainerStyle={{ paddingBottom: reserve + spacing.lg, paddingHorizontal: gutter - spacing.xs }}
    />
  );
}

type NoProductsProps = {
  isEmpty: boolean;
  sought: string;
  category: string;
  isAll: boolean;
  onRetry?(): void;
} & Pick<ProductGridProps, "onCreate">;

function NoProducts({ isEmpty, sought, category, isAll, onRetry, onCreate }: NoProductsProps) {
  const t = useTranslations("erp.caisse.sale");
  const hub = useTranslations("erp.caisse.hub");
  const errors = useTranslations("app.ui.error");
  const retry = onRetry && { label: errors("retry"), onPress: onRetry };
  const label = isEmpty ? hub("newArticle") : sought && t("createNamed", { name: sought });
  return (
    <EmptyState
      title={t(isEmpty ? "emptyTitle" : "noMatchTitle")}
      body={
        isEmpty
          ? t("emptyBody")
          : t(isAll ? "noMatch" : "noMatchHere", { q: [sought, category].filter(Boolean).join(" · ") })
      }
      action={onCreate && label ? { label, onPress: () => onCreate(sought || undefined) } : retry}
    />
  );
}

type ProductCellProps = {
  id: number;
  name: string;
  price: string;
  imagePath: string | null;
  token: string | null;
  cartKey: string;
  onAdd(id: number): void;
  onEdit(id: number): void;
};

/** Follows only its own number in the cart. */
const ProductCell = memo(function ProductCell(props: ProductCellProps) {
  const { id, name, price, imagePath, token, cartKey, onAdd, onEdit } = props;
  const t = useTranslations("erp.caisse.sale");
  const { number } = useMoneyFormat();
  const qty = useCartQty(cartKey, id);
  const image: ImageSource | null = imagePath ? apiImage(imagePath, token) : null;
  return (
    <ProductTile
      name={name}
      price={price}
      quantity={qty}
      image={image}
      onPress={() => onAdd(id)}
      onLongPress={() => onEdit(id)}
      accessibilityLabel={
        qty > 0 ? t("addA11yQty", { name, price, qty: number(qty, 3) }) : t("addA11y", { name, price })
      }
    />
  );
});

const styles = StyleSheet.create({
  header: { gap: spacing.md, paddingHorizontal: spacing.xs, paddingBottom: spacing.sm },
  empty: { paddingHorizontal: spacing.xs },
  cell: { padding: spacing.xs },
  footer: { margin: spacing.xs },
});
