import { View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseConfig } from "@/contract/caisse";
import { openScreen } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { SearchBar } from "@/ui/SearchBar";
import { spacing } from "@/ui/theme";
import { caisseHref } from "../caisseHref";
import { Notice } from "../Notice";
import { isQueuedSaleCommitting, useCart } from "./carts";
import { InterruptedSale } from "./InterruptedSale";
import { PendingSaleNotice } from "./PendingSaleNotice";
import { useBlockText } from "./useBlockText";
import { useOfflineSaleCheck } from "./useOfflineSaleCheck";
import type { Till } from "./useTill";

type SaleHeaderProps = {
  till: Till;
  search: string | null;
  onSearch(text: string): void;
  onScan(): void;
};

/** Over the products: which register, and all that stands in the way of selling. */
export function SaleHeader({ till, search, onSearch, onScan }: SaleHeaderProps) {
  const t = useTranslations("erp.caisse.sale");
  const hub = useTranslations("erp.caisse.hub");
  const { space, configId, cartKey, config, catalog, online, isOpen, pending, orderId, orderQuery } = till;
  const cart = useCart(cartKey);
  const isLoadingOrder = orderId > 0 && cart.orderId !== orderId && orderQuery.isLoading;
  return (
    <View style={{ gap: spacing.md }}>
      <ScreenTitle title={t("title")} eyebrow={config?.name} size="md" />
      {!online && isOpen && config ? (
        <OfflineNote space={space} config={config} cartKey={cartKey} />
      ) : (
        <OfflineBanner readOnly />
      )}
      {pending && <PendingSaleNotice sale={pending} space={space} configId={configId} />}
      {cart.queuedSale && !isQueuedSaleCommitting(cartKey) && (
        <InterruptedSale space={space} cartKey={cartKey} sale={cart} />
      )}
      {config && !isOpen && (
        <Notice
          tone="info"
          action={
            <Button label={hub("openAction")} size="md" onPress={() => openScreen(caisseHref.open(space, configId))} />
          }
        >
          {t("noSession")}
        </Notice>
      )}
      {search !== null && (
        <SearchBar value={search} onChangeText={onSearch} placeholder={t("search")} onScan={onScan} autoFocus />
      )}
      {isLoadingOrder && <Notice tone="info">{t("loadingOrder")}</Notice>}
      {catalog?.truncated && <Notice tone="info">{t("catalogTruncated")}</Notice>}
    </View>
  );
}

/** Without the network: may this register go on selling? */
function OfflineNote({ space, config, cartKey }: { space: string; config: CaisseConfig; cartKey: string }) {
  const t = useTranslations("erp.caisse.offline");
  const cart = useCart(cartKey);
  const blockText = useBlockText();
  const verdict = useOfflineSaleCheck(space, config.id, config, cart);
  if (!verdict || verdict.ok) return <Notice>{t("saleHint")}</Notice>;
  return <Notice tone="attention">{blockText(verdict, cart)}</Notice>;
}
