import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import type { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import { Button } from "@/ui/Button";
import { caisseHref } from "../caisseHref";
import { Notice } from "../Notice";
import { isAtCounter } from "./cart";
import { getCart } from "./carts";
import { cartOfScope } from "./cartsKey";
import { confirmVerified, type PendingSale } from "./saleOutcome";
import { useSaleAmount } from "./useSaleAmount";

type PendingSaleNoticeProps = {
  sale: PendingSale;
  space: string;
  configId: number;
  keys?: IntentKeyHolder; // of the screen that charges: the next sale must not go under this one's key
  onNext?(): void; // to the next customer, who has another cart
};

/** The cart's sale has no outcome yet, or none that the space can tell. */
export function PendingSaleNotice({ sale, space, configId, keys, onNext }: PendingSaleNoticeProps) {
  const t = useTranslations("erp.caisse.payment");
  const ticket = useTranslations("erp.caisse.ticket");
  const cart = cartOfScope(sale.entry.scope ?? "");
  const amount = useSaleAmount(space, configId)(getCart(cart), sale.entry);
  const isFormer = !keys && isAtCounter(cart); // seen over the next customer's cart
  const { online } = useConnectivity();
  const [isBusy, setBusy] = useState(false);
  if (sale.state === "sending")
    return (
      <Notice
        tone="info"
        action={onNext && <Button label={ticket("newSale")} variant="neutral" size="md" onPress={onNext} />}
      >
        {isFormer ? t("formerInflight", { amount }) : t(online ? "inflight" : "inflightOffline")}
      </Notice>
    );

  const confirm = async () => {
    setBusy(true);
    await confirmVerified(sale.entry, keys).catch(() => undefined); // the notice stays, and the button with it
    setBusy(false);
  };
  return (
    <Notice
      tone="attention"
      action={
        <View style={styles.actions}>
          <Button
            label={t("unknownOrders")}
            variant="neutral"
            size="md"
            onPress={() => openScreen(caisseHref.orders(space, configId))}
          />
          <Button label={t("unlock")} variant="ghost" size="md" loading={isBusy} onPress={confirm} />
        </View>
      }
    >
      {isFormer ? t("formerUnknown", { amount }) : t("unknown")}
    </Notice>
  );
}

const styles = StyleSheet.create({ actions: { flexDirection: "row", flexWrap: "wrap", gap: 8 } });
