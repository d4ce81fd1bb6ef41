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
import { isQueuedSaleCommitting, useCart, useCartsReady } from "../cart/carts";
import { PendingSaleNotice } from "../cart/PendingSaleNotice";
import { useOpeningElsewhere } from "../data";
import { Notice } from "../Notice";
import { InterruptedSale } from "../offline/InterruptedSale";
import { useBlockText } from "../offline/useBlockText";
import { useOfflineSaleCheck } from "../offline/useOfflineSaleCheck";
import { FormerSales } from "./FormerSales";
import { leaveTable } from "./leaveTable";
import type { OrderOpening } from "./useOpenOrder";
import type { Till } from "./useTill";

type SaleHeaderProps = {
  till: Till;
  opening: OrderOpening;
  search: string | null;
  onSearch(text: string): void;
  onScan(): void;
  short: boolean; // the keyboard is up: the room belongs to what is found
};

/** Over the products: which register, and all that stands in the way of selling. */
export function SaleHeader({ till, opening, search, onSearch, onScan, short }: SaleHeaderProps) {
  const t = useTranslations("erp.caisse.sale");
  const hub = useTranslations("erp.caisse.hub");
  const { space, configId, tableId, cartKey, config, catalog, isOpen, pending } = till;
  const cart = useCart(cartKey);
  const isReady = useCartsReady();
  useOpeningElsewhere(space, configId, !!config && !isOpen);
  return (
    <View style={{ gap: spacing.md }}>
      {search === null && <ScreenTitle title={t("title")} eyebrow={config?.name} size="md" />}
      {!short && (
        <OfflineBanner
          readOnly
          offline={isOpen && config ? <OfflineNote space={space} config={config} cartKey={cartKey} /> : undefined}
        />
      )}
      {tableId === null
        ? isReady && !short && <FormerSales till={till} />
        : pending && <PendingSaleNotice sale={pending} space={space} configId={configId} />}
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
      {opening.blocked && !pending && <OrderNote till={till} opening={opening} />}
      {catalog?.truncated && search === null && <Notice tone="info">{t("catalogTruncated")}</Notice>}
    </View>
  );
}

function OrderNote({ till, opening }: Pick<SaleHeaderProps, "till" | "opening">) {
  const errors = useTranslations("app.ui.error");
  const ticket = useTranslations("erp.caisse.ticket");
  const { state, blocked, retry } = opening;
  const retries = state === "failed" && { label: errors("retry"), onPress: retry };
  const leaves = state === "unread" &&
    till.hasTable && { label: ticket("backToFloor"), onPress: () => leaveTable(till) };
  const way = retries || leaves;
  return (
    <Notice
      tone={state === "loading" ? "info" : "attention"}
      action={way && <Button {...way} size="md" variant="outline" />}
    >
      {blocked ?? ""}
    </Notice>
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
