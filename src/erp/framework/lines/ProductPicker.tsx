import { useQuery } from "@tanstack/react-query";
import CloudOff from "lucide-react-native/icons/cloud-off";
import { memo, useDeferredValue, useId, useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import { SearchSheet } from "@/erp/framework/lookups/SearchSheet";
import { useLatest } from "@/erp/framework/useLatest";
import { useConnectivity } from "@/offline/connectivity";
import { freshFor } from "@/offline/queryClient";
import { metaOf } from "@/offline/reads";
import { Button } from "@/ui/Button";
import { drawnInView } from "@/ui/drawnInView";
import { EmptyState, NotYetSeenState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { SkeletonList } from "@/ui/SkeletonList";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import type { LineProduct } from "./lineValues";
import { commonUom, type ProductSource, searchProducts, uomOf } from "./products";

const PAUSE = 250; // milliseconds without a key before the space is asked
const FRESH = 60_000; // milliseconds
const PAGE = 40;

type ProductPickerProps = {
  visible: boolean;
  onClose(): void;
  source: ProductSource;
  currency: string | null; // null: quantities only
  onPick(product: LineProduct): void;
  onScan(): void;
};

/** The products that can be added to a document. */
export function ProductPicker({ visible, onClose, source, currency, onPick, onScan }: ProductPickerProps) {
  const lines = useTranslations("app.form.lines");
  const [text, setText] = useState("");
  const [pages, setPages] = useState(1);
  const search = (next: string) => {
    setText(next);
    setPages(1);
  };
  const more = useLatest(() => setPages(pages + 1));
  const pick = useLatest((product: LineProduct) => {
    search("");
    onPick(product);
  });
  return (
    <SearchSheet
      visible={visible}
      onClose={() => {
        search("");
        onClose();
      }}
      title={lines("add")}
      search={text}
      onSearch={search}
      onScan={() => {
        search("");
        onScan();
      }}
    >
      <Products {...{ source, text, currency, pages }} isOpen={visible} onMore={more} onPick={pick} />
    </SearchSheet>
  );
}

type ProductsProps = Pick<ProductPickerProps, "source" | "currency" | "onPick"> & {
  text: string;
  pages: number;
  isOpen: boolean;
  onMore(): void;
};

function Products({ source, text, isOpen, ...rows }: ProductsProps) {
  const t = useTranslations("app.form.many2one");
  const { online } = useConnectivity();
  const { query, isAsked, isAwaited } = useProductSearch(source, text, isOpen);
  const sought = useDeferredValue(text); // a slow phone draws the letters first, then the rows
  const { items, failed } = source;
  const found = isAsked ? query.data : undefined;
  // The compiler would go through thousands of products again whenever the sheet opens or closes.
  const products = useMemo(() => listed(items, sought, found), [items, sought, found]);
  if (!online && !items) return source.search ? <OnlineOnly /> : <NotYetSeenState />;
  if (failed) return <ErrorState error={failed.error} onRetry={failed.retry} />;
  if (products.length) return <ProductRows products={products} {...rows} />;
  if (!(items || source.search) || isAwaited) return <SkeletonList rows={4} avatar={false} />;
  if (isAsked && query.isError) return <ErrorState error={query.error} onRetry={query.refetch} />;
  return (
    <T color={colors.mutedForeground} style={styles.none}>
      {t("none")}
    </T>
  );
}

/** Only the space can search: the phone won't have it later either. */
function OnlineOnly() {
  const t = useTranslations("app.ui.error");
  const errors = useTranslations("errors");
  return <EmptyState icon={CloudOff} title={t("offlineTitle")} body={errors("offline")} />;
}

/** What the phone holds, then what only the space found. */
function listed(items: LineProduct[] | undefined, sought: string, found?: LineProduct[]): LineProduct[] {
  const local = searchProducts(items ?? [], sought);
  if (!found) return local;
  const ids = new Set(local.map(({ id }) => id));
  return [...local, ...found.filter(({ id }) => !ids.has(id))];
}

type ProductRowsProps = Omit<ProductsProps, "source" | "text" | "isOpen"> & { products: LineProduct[] };

const ProductRows = memo(function ProductRows({ products, currency, pages, onMore, onPick }: ProductRowsProps) {
  const t = useTranslations("app.form.many2one");
  const usual = commonUom(products);
  const shown = products.slice(0, pages * PAGE);
  return (
    <>
      <ListGroup inset={spacing.lg}>
        {shown.map((product) => (
          <ProductOption key={product.id} product={product} currency={currency} commonUom={usual} onPick={onPick} />
        ))}
      </ListGroup>
      {shown.length < products.length && <Button label={t("more")} variant="ghost" onPress={onMore} />}
    </>
  );
});

/** The space's own search, where the phone doesn't hold everything. */
function useProductSearch({ items, search, of = "" }: ProductSource, typed: string, isOpen: boolean) {
  const picker = useId();
  const text = useDebounced(typed.trim(), PAUSE);
  const isAsked = !!search && (!items || text !== "");
  const query = useQuery({
    queryKey: ["erp", "line-editor", picker, "products", of, text],
    queryFn: () => search!(text),
    enabled: isOpen && isAsked,
    staleTime: freshFor(FRESH),
    gcTime: FRESH,
    ...metaOf({ persist: false }),
  });
  const isAwaited = !!search && (text !== typed.trim() || (isAsked && query.isLoading));
  return { query, isAsked, isAwaited };
}

type ProductOptionProps = {
  product: LineProduct;
  currency: string | null;
  commonUom?: string;
  onPick(product: LineProduct): void;
};

const ProductOption = memo(function ProductOption({ product, currency, commonUom, onPick }: ProductOptionProps) {
  const { format } = useMoneyFormat();
  const uom = uomOf(product);
  return (
    <View style={styles.option}>
      <ListRow
        title={product.label}
        titleLines={2}
        meta={dots(product.code, product.barcode) || undefined}
        value={currency === null ? undefined : format(product.price, currency)}
        valueCaption={currency === null || uom !== commonUom ? uom : undefined}
        chevron={false}
        onPress={() => onPick(product)}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  option: drawnInView(58),
  none: { paddingVertical: spacing.lg, textAlign: "center" },
});
