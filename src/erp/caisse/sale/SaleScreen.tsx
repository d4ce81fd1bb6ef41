import type { LegendListRef } from "@legendapp/list/react-native";
import ScanLine from "lucide-react-native/icons/scan-line";
import Search from "lucide-react-native/icons/search";
import X from "lucide-react-native/icons/x";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseProduct } from "@/contract/caisse";
import { openScreen, useSheet } from "@/erp/framework";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";
import { useToastOffset } from "@/ui/toast";
import { useIsInFront } from "@/ui/useIsInFront";
import { useKeyboardShown } from "@/ui/useKeyboardShown";
import { caisseHref } from "../caisseHref";
import { isBlank, lineOf, placeOf } from "../cart/cart";
import { getCart, returnedCarts, useCart } from "../cart/carts";
import { useFormerSales } from "../cart/useFormerSales";
import { useSaleOutcome } from "../cart/useSaleOutcome";
import { tick } from "../haptics";
import { Unhurried } from "../Unhurried";
import { useCaisseParams } from "../useCaisseParams";
import { CartPanel } from "./CartPanel";
import { OrderQuestion } from "./OrderQuestion";
import type { PriceTarget } from "./PriceSheet";
import { ProductGrid } from "./ProductGrid";
import { RemovedQuestion } from "./RemovedQuestion";
import { SaleHeader } from "./SaleHeader";
import { SaleSheets } from "./SaleSheets";
import { TablePill } from "./TablePill";
import { useKeepAtTable } from "./useKeepAtTable";
import { offerOf, useOffer } from "./useOffer";
import { useOpenOrder } from "./useOpenOrder";
import { useProductSearch } from "./useProductSearch";
import { useRefusals } from "./useRefusals";
import { useRestBack } from "./useRestBack";
import { type Found, useScanToCart } from "./useScanToCart";
import { type Till, useTill } from "./useTill";

const FIRST_PANEL_HEIGHT = 260; // until it is measured

export function SaleScreen() {
  const { orderId, newOrder } = useCaisseParams();
  return <Sale key={newOrder ? "new" : orderId} />; // another order is another opening
}

/** The till: its products, and the cart under the thumb. */
function Sale() {
  const t = useTranslations("erp.caisse.sale");
  const till = useTill();
  const { space, configId, tableId, cartKey, online, config } = till;
  const [search, setSearch] = useProductSearch(cartKey);
  const [panelHeight, setPanelHeight] = useState(FIRST_PANEL_HEIGHT);
  const grid = useRef<LegendListRef>(null);
  const isInFront = useIsInFront();
  const isTyping = useKeyboardShown();
  const cartSheet = useSheet();
  const lineSheet = useSheet<string>();
  const priceSheet = useSheet<PriceTarget>();
  const lookup = useSheet<Found>();
  const { keeping, keep, keepWithout, removed } = useKeepAtTable(till);
  const opening = useOpenOrder(till);
  const offer = useOffer(till, opening.blocked, priceSheet.open);
  const scanProduct = useScanToCart(till, offer, lookup.open);
  useSaleOutcome(space, configId, cartKey);
  useFormerSales(till);
  useRestBack(till);
  useRefusals(till);
  useToastOffset(panelHeight);

  const add = (product: CaisseProduct) => {
    if (offer(offerOf(product))) tick();
  };
  const edit = (product: CaisseProduct) => {
    if (!lineOf(getCart(cartKey), product.id) && !offer(offerOf(product))) return;
    const line = lineOf(getCart(cartKey), product.id);
    if (line) lineSheet.open(line.key);
  };
  const showTop = () => void grid.current?.scrollToOffset({ offset: 0, animated: false });
  const toggleSearch = () => {
    setSearch(search === null ? "" : null);
    showTop(); // that is where it opens
  };
  const left = useRef(cartKey);
  const shown = useRef<string[]>([]); // of the carts that wait
  const comeBack = useEffectEvent(() => {
    const waiting = isInFront && isBlank(getCart(cartKey)) ? returnedCarts(placeOf(cartKey)) : shown.current;
    const isNews = left.current !== cartKey || waiting.some((key) => !shown.current.includes(key));
    if (isInFront && isNews) showTop(); // there it says why the cart is another one, or which one waits: once, or each customer costs a search
    left.current = cartKey;
    shown.current = waiting;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the screen is left, and come back to
  useEffect(comeBack, [isInFront]);
  const create = (about: { code?: string; name?: string }) =>
    openScreen(caisseHref.article(space, configId, { ...about, table: tableId, sell: true }));

  return (
    <Screen
      back
      scroll={false}
      label={till.hasTable ? undefined : till.place}
      barCenter={till.hasTable ? <TablePill till={till} /> : undefined}
      actions={
        <>
          <IconButton icon={ScanLine} label={t("scan")} variant="tinted" onPress={scanProduct} />
          <IconButton
            icon={search === null ? Search : X}
            label={t("searchButton")}
            selected={search !== null}
            onPress={toggleSearch}
          />
        </>
      }
    >
      <Unhurried style={styles.grid}>
        <ProductGrid
          ref={grid}
          till={till}
          search={search ?? ""}
          reserve={panelHeight}
          short={isTyping}
          header={
            <SaleHeader
              till={till}
              opening={opening}
              search={search}
              onSearch={setSearch}
              onScan={scanProduct}
              short={isTyping}
            />
          }
          onAdd={add}
          onEdit={edit}
          onCreate={config?.canManageProducts && online ? (name) => create({ name }) : undefined}
        />
      </Unhurried>
      <Panel
        till={till}
        blocked={till.blocked ?? opening.blocked}
        short={isTyping}
        keeping={keeping}
        onKeep={keep}
        onOpen={cartSheet.open}
        onHeight={setPanelHeight}
      />
      <OrderQuestion till={till} opening={opening} />
      <RemovedQuestion sheet={removed} currency={till.currency} onKeep={keepWithout} />
      <SaleSheets
        till={till}
        offer={offer}
        sheets={{ cart: cartSheet, line: lineSheet, price: priceSheet, lookup }}
        onCreate={(code) => create({ code })}
      />
    </Screen>
  );
}

type PanelProps = {
  till: Till;
  blocked?: string;
  short: boolean;
  keeping: boolean;
  onKeep(): void;
  onOpen(): void;
  onHeight(height: number): void;
};

/** By itself: a product that is added draws this anew, not the screen. */
function Panel({ till, blocked, short, keeping, onKeep, onOpen, onHeight }: PanelProps) {
  const {
    space,
    configId,
    tableId,
    orderId,
    orderQuery,
    cartKey,
    catalog,
    currency,
    cdfRate,
    place,
    hasTable,
    isOpen,
  } = till;
  const hasLines = useCart(cartKey).lines.length > 0;
  const pay = () => {
    if (orderId) void orderQuery.refetch(); // what a colleague has just added is charged too
    openScreen(caisseHref.payment(space, configId, tableId));
  };
  return (
    <CartPanel
      cartKey={cartKey}
      catalog={catalog}
      currency={currency}
      cdfRate={cdfRate}
      meta={place}
      canKeep={hasTable}
      blocked={hasLines ? blocked : undefined}
      sessionClosed={!isOpen}
      keeping={keeping}
      short={short}
      onPay={pay}
      onKeep={onKeep}
      onOpen={onOpen}
      onLayout={({ nativeEvent }) => onHeight(Math.round(nativeEvent.layout.height))}
    />
  );
}

const styles = StyleSheet.create({ grid: { flex: 1 } });
