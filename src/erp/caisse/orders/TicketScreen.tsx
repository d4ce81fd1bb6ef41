import { router } from "expo-router";
import CircleCheck from "lucide-react-native/icons/circle-check";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Pencil from "lucide-react-native/icons/pencil";
import Share2 from "lucide-react-native/icons/share-2";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseOrder } from "@/contract/caisse";
import { openScreen, StateScreen, shareFile } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { useAsker } from "@/offline/useAsker";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { IconButton } from "@/ui/IconButton";
import { Money } from "@/ui/Money";
import { Screen } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { caisseHref } from "../caisseHref";
import { cartKey } from "../cart/cart";
import { cart, cartInHand, getCart, useCartsReady } from "../cart/carts";
import { useCaisseOrder } from "../data";
import { cancelDraft, refreshCaisse, ticketPath } from "../requests";
import { useCaisseError } from "../useCaisseError";
import { useCaisseParams } from "../useCaisseParams";
import { orderNumber, TicketSlip } from "./TicketSlip";

const SETTLED = ["paid", "done", "invoiced"];

/** An order's ticket; right after a sale, with the change to give and the way to the next one. */
export function TicketScreen() {
  const t = useTranslations("erp.caisse.ticket");
  const { space, configId, orderId, fresh } = useCaisseParams();
  const { online } = useConnectivity();
  const query = useCaisseOrder(space, orderId);
  const [isCancelling, setCancelling] = useState(false);
  const keys = useIntentKeys();
  const asker = useAsker();
  const isReady = useCartsReady(); // a cancelled order takes its cart along
  const { data: order } = query;
  if (!order) return <StateScreen query={query} label={t("label")} rows={4} />;

  const isOpen = order.state === "draft";
  const isFresh = fresh && SETTLED.includes(order.state);
  const leave = () => (router.canGoBack() ? router.back() : router.replace(caisseHref.floor(space, configId)));
  const cancel = async () => {
    const asked = asker();
    // Also after a failure: the answer alone may have been lost.
    await cancelDraft(space, order.id, keys).finally(() => void refreshCaisse(queryClient, space));
    if (asked.isOver()) return;
    const key = cartInHand(cartKey(space, configId, order.table?.id));
    if (getCart(key).orderId === order.id) cart.reset(key, order.table?.id ?? null);
    toast.show({ message: t("cancelled"), tone: "success" });
    asked.whenInFront(leave);
  };
  return (
    <Screen
      back
      label={t(isOpen ? "bill" : "label")}
      actions={
        isOpen && (
          <IconButton
            icon={Trash2}
            label={t("cancel")}
            disabled={!online || !isReady}
            onPress={() => setCancelling(true)}
          />
        )
      }
      footer={
        <>
          {isOpen && (
            <Button
              size="xl"
              icon={Pencil}
              label={t("resume")}
              onPress={() => openScreen(caisseHref.sale(space, configId, order.table?.id, order.id))}
            />
          )}
          {isFresh && <NextSale space={space} configId={configId} hasTable={!!order.table} />}
          <ShareButton space={space} order={order} />
        </>
      }
    >
      {isFresh && <SaleDone change={order.change} />}
      <TicketSlip order={order} />
      <ConfirmSheet
        visible={isCancelling}
        onClose={() => setCancelling(false)}
        title={t("cancelTitle")}
        message={t("cancelBody")}
        confirmLabel={t("cancelConfirm")}
        cancelLabel={t("keep")}
        tone="danger"
        onConfirm={cancel}
      />
    </Screen>
  );
}

function NextSale({ space, configId, hasTable }: { space: string; configId: number; hasTable: boolean }) {
  const t = useTranslations("erp.caisse.ticket");
  // The screens of this sale lie beneath: they go with it.
  const next = () => router.dismissTo(hasTable ? caisseHref.floor(space, configId) : caisseHref.sale(space, configId));
  return (
    <Button
      size="xl"
      icon={hasTable ? LayoutGrid : ShoppingBag}
      label={t(hasTable ? "backToFloor" : "newSale")}
      onPress={next}
    />
  );
}

function ShareButton({ space, order }: { space: string; order: CaisseOrder }) {
  const t = useTranslations("erp.caisse.ticket");
  const errorText = useCaisseError();
  const { online } = useConnectivity();
  const [isBusy, setBusy] = useState(false);
  const name = orderNumber(order) ?? order.reference ?? String(order.id);
  const share = async () => {
    setBusy(true);
    const path = ticketPath(space, order.id);
    await shareFile(path, `${name}.pdf`, { dialogTitle: t("shareTitle", { name }) }).catch((failure) =>
      toast.show({ message: errorText(failure), tone: "danger", about: path }),
    );
    setBusy(false);
  };
  return (
    <Button
      variant="neutral"
      icon={Share2}
      label={t("share")}
      loading={isBusy}
      disabled={!online}
      onPress={() => void share()}
    />
  );
}

function SaleDone({ change }: Pick<CaisseOrder, "change">) {
  const t = useTranslations("erp.caisse.ticket");
  return (
    <Card accessibilityRole="summary">
      <View style={styles.done}>
        <CircleCheck size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.success} aria-hidden />
        <T variant="heading" color={colors.success} style={styles.fill}>
          {t("saleDone")}
        </T>
      </View>
      {change.amount > 0 && (
        <View style={{ gap: spacing.xs }}>
          <T variant="overline" color={colors.mutedForeground}>
            {t("changeToGive")}
          </T>
          <Money {...change} size="total" align="left" />
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  done: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  fill: { flex: 1 },
});
