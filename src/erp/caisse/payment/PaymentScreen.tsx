import { router } from "expo-router";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseFloorPlan } from "@/contract/caisse";
import { useConnectivity } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { UnreadOutbox } from "@/shell/pending/UnreadOutbox";
import { EmptyState } from "@/ui/EmptyState";
import { Screen } from "@/ui/Screen";
import { caisseHref } from "../caisseHref";
import type { PaymentLine } from "../cart/cart";
import { useCart, useCartsReady, usePaidCart } from "../cart/carts";
import { usePendingSale, useSaleOutcome } from "../cart/useSaleOutcome";
import { useCaisseConfig } from "../data";
import { OfflineCheckout } from "../offline/OfflineCheckout";
import { useCaisseParams } from "../useCaisseParams";
import { PaymentForm } from "./PaymentForm";
import { firstLines, isCashAlone } from "./paymentLines";

/** Takes the money for a cart: with the space while there is a network, else in cash on the phone alone. */
export function PaymentScreen() {
  const t = useTranslations("erp.caisse.payment");
  const place = useTranslations("erp.caisse.sale");
  const { space, configId, tableId } = useCaisseParams();
  const { online } = useConnectivity();
  const { data: config } = useCaisseConfig(space, configId);
  const key = usePaidCart(space, configId, tableId); // also while the next customer's is in hand
  const cart = useCart(key);
  const isReady = useCartsReady();
  const pending = usePendingSale(key);
  const [isSending, setSending] = useState(false);
  const [isStoring, setStoring] = useState(false);
  const [touched, setChosen] = useState<PaymentLine[]>(); // outlives the form, whose place the offline sale may take for a moment
  const isOffered = ({ methodId }: PaymentLine) => !!config?.paymentMethods.some(({ id }) => id === methodId);
  const chosen = touched ?? (cart.payment?.every(isOffered) ? cart.payment : undefined);
  useSaleOutcome(space, configId, key);

  const isCounterSale = !tableId && !cart.tableId && !cart.orderId && cart.lines.length > 0;
  const sellsOffline = !!config?.offline?.enabled && isCounterSale;
  const isOfflineSale =
    isReady && !online && !pending && !isSending && sellsOffline && isCashAlone(config.paymentMethods, chosen);
  // Once it is being stored, neither the network's return nor the emptied cart cuts an offline sale off.
  if (config && (isStoring || isOfflineSale))
    return (
      <OfflineCheckout
        space={space}
        configId={configId}
        cartKey={key}
        config={config}
        typed={chosen?.[0]?.amount ?? null}
        onType={(amount) => setChosen(firstLines(config.paymentMethods, amount))}
        onSaving={setStoring}
      />
    );
  // Nobody knows yet whether this cart was charged before.
  if (!isReady)
    return (
      <Screen back title={t("title")}>
        <UnreadOutbox title={t("unreadTitle")} body={t("unreadBody")} />
      </Screen>
    );
  if (!cart.lines.length && !isSending) {
    const leave = () =>
      router.canGoBack() ? router.back() : router.replace(caisseHref.sale(space, configId, tableId));
    return (
      <Screen back title={t("title")}>
        <EmptyState icon={ShoppingBag} title={t("emptyCart")} action={{ label: t("back"), onPress: leave }} />
      </Screen>
    );
  }
  const table = queryClient
    .getQueryData<CaisseFloorPlan>(caisseKeys.floors(space, configId))
    ?.tables.find(({ id }) => id === (cart.tableId ?? tableId));
  return (
    <PaymentForm
      space={space}
      configId={configId}
      tableId={tableId}
      cartKey={key}
      config={config}
      pending={pending}
      place={table ? place("table", { name: table.name }) : place("counter")}
      chosen={chosen}
      onChoose={setChosen}
      sellsOffline={sellsOffline}
      isSending={isSending}
      onSending={setSending}
    />
  );
}
