import Trash2 from "lucide-react-native/icons/trash-2";
import User from "lucide-react-native/icons/user";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseCatalog } from "@/contract/caisse";
import { money } from "@/contract/fields";
import { LineTotal } from "@/ui/BottomPanel";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { NumberField } from "@/ui/NumberField";
import { Section } from "@/ui/Section";
import { Sheet } from "@/ui/Sheet";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import type { CaisseCart } from "../cart/cart";
import { cartAmounts } from "../cart/cartAmounts";
import { cart as carts, useCart } from "../cart/carts";
import { ClearQuestion } from "./ClearQuestion";

type CartSheetProps = {
  visible: boolean;
  onClose(): void;
  cartKey: string;
  catalog?: CaisseCatalog;
  currency: string;
  cdfRate?: number | null;
  restaurant: boolean; // guests are counted
  onPickCustomer(): void;
  onEditLine(line: string): void;
};

const MOST_GUESTS = 999;

/** The whole cart, and whom it is for. */
export function CartSheet(props: CartSheetProps) {
  const { visible, onClose, cartKey, catalog, currency, cdfRate, restaurant, onPickCustomer, onEditLine } = props;
  const t = useTranslations("erp.caisse.cart");
  const saleTexts = useTranslations("erp.caisse.sale");
  const { format } = useMoneyFormat();
  const cart = useCart(cartKey);
  const [isClearing, setClearing] = useState(false);
  const { total, lines: amounts } = cartAmounts(cart, catalog);
  return (
    <>
      <Sheet
        visible={visible && !isClearing}
        onClose={onClose}
        title={t("title")}
        footer={
          <>
            <LineTotal label={saleTexts("total")} {...money(total, currency, cdfRate)} />
            <Button label={t("done")} onPress={onClose} />
            {cart.lines.length > 0 && (
              <Button
                label={t("clear")}
                icon={Trash2}
                variant="ghostDanger"
                size="md"
                onPress={() => setClearing(true)}
              />
            )}
          </>
        }
      >
        <ListGroup>
          <ListRow
            icon={User}
            title={t("customer")}
            subtitle={cart.partner?.name ?? t("noCustomer")}
            accessibilityHint={t("chooseCustomer")}
            onPress={onPickCustomer}
          />
        </ListGroup>
        {restaurant && (
          <NumberField
            label={t("guests")}
            value={cart.customerCount}
            max={MOST_GUESTS}
            onChange={(count) => carts.setCustomers(cartKey, count)}
          />
        )}
        <Lines cart={cart} amounts={amounts} currency={currency} onEditLine={onEditLine} />
      </Sheet>
      <ClearQuestion
        visible={visible && isClearing}
        onClose={() => setClearing(false)}
        cart={cart}
        total={format(total, currency)}
        onConfirm={() => {
          carts.reset(cartKey, cart.tableId);
          onClose();
        }}
      />
    </>
  );
}

type LinesProps = { cart: CaisseCart; amounts: number[] } & Pick<CartSheetProps, "currency" | "onEditLine">;

function Lines({ cart, amounts, currency, onEditLine }: LinesProps) {
  const t = useTranslations("erp.caisse.cart");
  const priceTexts = useTranslations("erp.caisse.price");
  const { format, number } = useMoneyFormat();
  if (!cart.lines.length) return null;
  return (
    <Section title={t("lines")}>
      <ListGroup inset={16}>
        {cart.lines.map((line, index) => {
          const { key, name, qty, price, priceSet, discount, note } = line;
          return (
            <ListRow
              key={key}
              title={name}
              titleLines={2}
              subtitle={dots(
                t("unit", { qty: number(qty, 3), price: format(price, currency) }),
                priceSet && priceTexts("changed"),
                !!discount && `−${number(discount)} %`,
                note,
              )}
              value={format(amounts[index]!, currency)}
              onPress={() => onEditLine(key)}
            />
          );
        })}
      </ListGroup>
    </Section>
  );
}
