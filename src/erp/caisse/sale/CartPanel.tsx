import Banknote from "lucide-react-native/icons/banknote";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import ConciergeBell from "lucide-react-native/icons/concierge-bell";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import { type LayoutChangeEvent, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseCatalog } from "@/contract/caisse";
import { money } from "@/contract/fields";
import { BottomPanel, LineItem, LineTotal, PanelHeader } from "@/ui/BottomPanel";
import { Button } from "@/ui/Button";
import { say } from "@/ui/say";
import { T, useFontScale, useRoom } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { type CaisseCart, cartCount } from "../cart/cart";
import { cartAmounts } from "../cart/cartAmounts";
import { useCart } from "../cart/carts";

type CartPanelProps = {
  cartKey: string;
  catalog?: CaisseCatalog;
  currency: string;
  cdfRate?: number | null;
  meta: string; // where it is sold
  canKeep: boolean; // at its table
  blocked?: string; // why nothing can be sold just now
  sessionClosed?: boolean;
  keeping: boolean;
  short?: boolean; // the keyboard is up: only the buttons
  onPay(): void;
  onKeep(): void;
  onOpen(): void;
  onLayout(event: LayoutChangeEvent): void;
};

const LINES = 3;
const SMALL = 800; // points at a plain font size: below, one line, or the panel would hide the products
const CRAMPED = 700; // below, beside the keyboard, it would hide the price of what was found
const NARROW = 380; // below, two buttons have no room for their icons

const useHeight = () => useWindowDimensions().height / useFontScale();

/** What is in the cart, under the thumb, over the products. */
export function CartPanel(props: CartPanelProps) {
  const { cartKey, catalog, currency, cdfRate, meta, canKeep, blocked, sessionClosed = false, keeping, short } = props;
  const t = useTranslations("erp.caisse.sale");
  const cartTexts = useTranslations("erp.caisse.cart");
  const { format } = useMoneyFormat();
  const cart = useCart(cartKey);
  const isEmpty = !cart.lines.length;
  const { total, lines: amounts } = cartAmounts(cart, catalog);
  const title = isEmpty ? t("cartEmpty") : t("cartTitle", { count: cartCount(cart) });
  const isNarrow = useRoom() < NARROW;
  const isOff = isEmpty || !!blocked || sessionClosed;
  const isCramped = useHeight() < CRAMPED;
  if (short && isCramped) return null;
  return (
    <View style={styles.place} onLayout={props.onLayout}>
      <BottomPanel accessibilityLabel={say(title, meta)} low={short}>
        {!short && (
          <Pressable
            role="button"
            aria-label={title}
            accessibilityHint={t("openCart")}
            aria-disabled={isEmpty}
            disabled={isEmpty}
            hitSlop={4}
            onPress={props.onOpen}
            style={styles.row}
          >
            <View style={styles.fill}>
              <PanelHeader icon={ShoppingBag} title={title} meta={meta} />
            </View>
            {!isEmpty && (
              <ChevronUp size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
            )}
          </Pressable>
        )}
        {isEmpty && !short && (
          <T variant="small" color={colors.mutedForeground}>
            {cart.orderId ? cartTexts("keptStays") : t("cartHint")}
          </T>
        )}
        {!isEmpty && !short && (
          <>
            <LastLines cart={cart} amounts={amounts} currency={currency} onOpen={props.onOpen} />
            <LineTotal label={t("total")} {...money(total, currency, cdfRate)} />
          </>
        )}
        {blocked && !short && (
          <T variant="small" color={colors.crimsonInk} role="alert">
            {blocked}
          </T>
        )}
        <View style={styles.row}>
          {canKeep && (
            <Button
              label={t("keep")}
              icon={isNarrow ? undefined : ConciergeBell}
              variant="neutral"
              loading={keeping}
              disabled={isOff}
              onPress={props.onKeep}
              style={[styles.fill, isNarrow && styles.tight]}
            />
          )}
          <Button
            label={isEmpty ? t("payEmpty") : t("pay", { amount: format(total, currency) })}
            icon={canKeep && isNarrow ? undefined : Banknote}
            disabled={isOff || keeping}
            onPress={props.onPay}
            style={[styles.pay, canKeep && isNarrow && styles.tight]}
          />
        </View>
      </BottomPanel>
    </View>
  );
}

type LastLinesProps = { cart: CaisseCart; amounts: number[]; currency: string; onOpen(): void };

function LastLines({ cart, amounts, currency, onOpen }: LastLinesProps) {
  const t = useTranslations("erp.caisse.sale");
  const { format, number } = useMoneyFormat();
  const isSmall = useHeight() < SMALL;
  const lines = cart.lines.slice(isSmall ? -1 : -LINES);
  const hidden = cart.lines.length - lines.length;
  return (
    <Pressable role="button" accessibilityHint={t("openCart")} onPress={onOpen}>
      {hidden > 0 && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("more", { count: hidden })}
        </T>
      )}
      {lines.map((line, index) => (
        <LineItem
          key={line.key}
          label={line.name}
          quantity={number(line.qty, 3)}
          value={format(amounts[hidden + index]!, currency)}
          last={index === lines.length - 1}
        />
      ))}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  place: { position: "absolute", left: 0, right: 0, bottom: 0 },
  row: { flexDirection: "row", alignItems: "center", gap: 8 },
  fill: { flex: 1 },
  pay: { flex: 1.4 },
  tight: { paddingHorizontal: spacing.sm }, // large text has two lines, no more
});
