import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useAsOpened, useSheet } from "@/erp/framework";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { Button } from "@/ui/Button";
import { CalmNotices } from "@/ui/CalmNotices";
import { spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { cartKey, isBlank } from "../cart/cart";
import { saleTotal } from "../cart/cartAmounts";
import { cart, getCart, useCart, useReturnedCarts } from "../cart/carts";
import { cartOfScope } from "../cart/cartsKey";
import { PendingSaleNotice } from "../cart/PendingSaleNotice";
import { formerSalesOf } from "../cart/saleOutcome";
import { useSaleAmount } from "../cart/useSaleAmount";
import { Notice } from "../Notice";
import { ClearQuestion } from "./ClearQuestion";
import type { Till } from "./useTill";

/** At the counter: the sales still on their way while the next customers are served, and the carts that came back. */
export function FormerSales({ till }: { till: Till }) {
  const { space, configId } = till;
  const { pending } = formerSalesOf(useOutbox().inflight, cartKey(space, configId));
  const { format } = useMoneyFormat();
  const clearing = useSheet<string>();
  const asked = useAsOpened(clearing.visible, useCart(clearing.subject ?? ""));
  const notices = [
    ...pending.map((sale) => ({
      cart: cartOfScope(sale.entry.scope!),
      id: `${sale.entry.id} ${sale.state}`,
      notice: <PendingSaleNotice key={sale.entry.id} sale={sale} space={space} configId={configId} />,
    })),
    ...useReturnedCarts(space, configId).map((key) => ({
      cart: key,
      id: key,
      isAsked: getCart(key).returned === "unsure", // she has just unlocked it
      notice: <ReturnedCart key={key} till={till} returned={key} onClear={() => clearing.open(key)} />,
    })),
  ].sort((a, b) => a.cart.localeCompare(b.cart)); // one that is unlocked keeps its place: a second tap unlocks no other
  return (
    <>
      <CalmNotices notices={notices} style={{ gap: spacing.sm }} />
      <ClearQuestion
        visible={clearing.visible}
        onClose={clearing.onClose}
        cart={asked}
        total={format(saleTotal(asked, till.catalog), till.currency)}
        onConfirm={() => cart.clear(clearing.subject!)}
      />
    </>
  );
}

/** Its buttons keep their places whatever lies in the cart in hand: the products below must not move. */
function ReturnedCart({ till, returned, onClear }: { till: Till; returned: string; onClear(): void }) {
  const t = useTranslations("erp.caisse");
  const isHandFree = isBlank(useCart(till.cartKey));
  const waiting = useCart(returned);
  const isUnsure = waiting.returned === "unsure";
  const amount = useSaleAmount(till.space, till.configId)(waiting);
  return (
    <Notice
      tone="info"
      action={
        <View style={styles.actions}>
          <Button
            label={t("offline.resume")}
            variant="neutral"
            size="md"
            disabled={!isHandFree}
            onPress={() => cart.takeUp(returned)}
          />
          {isUnsure && (
            <Button
              label={t("sale.cartDrop")}
              accessibilityLabel={t("cart.clear")}
              variant="ghost"
              size="md"
              onPress={onClear}
            />
          )}
        </View>
      }
    >
      {t(isUnsure ? "sale.cartUnsure" : "sale.cartRefused", { amount })}
    </Notice>
  );
}

const styles = StyleSheet.create({ actions: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm } });
