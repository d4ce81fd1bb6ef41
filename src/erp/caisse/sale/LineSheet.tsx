import Trash2 from "lucide-react-native/icons/trash-2";
import Undo2 from "lucide-react-native/icons/undo-2";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { MoneyField } from "@/ui/MoneyField";
import { NumberField } from "@/ui/NumberField";
import { Sheet } from "@/ui/Sheet";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import type { CaisseCartLine } from "../cart/cart";
import { cart, useCart } from "../cart/carts";

type LineSheetProps = LineRules & {
  visible: boolean;
  onClose(): void;
  cartKey: string;
  lineKey?: string;
};
type LineRules = {
  allowNote: boolean; // for the kitchen
  allowDiscount: boolean;
  decimals?: number; // of the quantity: 3 where it is weighed
  canSetPrice: boolean;
  listPrice?: number | null; // the register's; none: it doesn't sell the product any more
  askPrice?: boolean; // typed in at each sale
  currency?: string;
};

const NOTE_MAX = 200;
const DISCOUNT_STEP = 5;

/** One line of the cart. What is changed counts at once. */
export function LineSheet({ visible, onClose, cartKey, lineKey, ...rules }: LineSheetProps) {
  const t = useTranslations("erp.caisse.cart");
  const line = useCart(cartKey).lines.find(({ key }) => key === lineKey);
  return (
    <Sheet
      visible={visible && !!line}
      onClose={onClose}
      title={line?.name ?? t("lineTitle")}
      footer={
        <>
          <Button label={t("done")} onPress={onClose} />
          <Button
            label={t("remove")}
            icon={Trash2}
            variant="ghostDanger"
            size="md"
            onPress={() => {
              if (line) cart.setQty(cartKey, line.key, 0);
              onClose();
            }}
          />
        </>
      }
    >
      {line && <LineFields key={line.key} cartKey={cartKey} line={line} {...rules} />}
    </Sheet>
  );
}

function LineFields({ cartKey, line, ...rules }: LineRules & { cartKey: string; line: CaisseCartLine }) {
  const { allowNote, allowDiscount, decimals = 0, canSetPrice, listPrice, askPrice, currency = "USD" } = rules;
  const t = useTranslations("erp.caisse.cart");
  const priceTexts = useTranslations("erp.caisse.price");
  const { format } = useMoneyFormat();
  const { key, qty, price, priceSet, discount = 0, note = "" } = line;
  const [before] = useState(line);
  const hasListPrice = typeof listPrice === "number";
  // Each digit counts at once. A text that ends as no amount takes back what its first digits have set.
  const changePrice = (value: number | null) => {
    const typed = value !== null && value >= 0 ? value : null;
    cart.setPrice(cartKey, key, typed ?? (before.priceSet ? before.price : null), listPrice ?? typed ?? before.price);
  };
  const hint = askPrice
    ? priceTexts("hintFree")
    : hasListPrice
      ? priceTexts("hint", { price: format(listPrice, currency) })
      : undefined;
  return (
    <>
      <NumberField
        label={t("qty")}
        value={qty}
        min={decimals ? 0.001 : 1}
        countMin={1}
        decimals={decimals}
        onChange={(value) => cart.setQty(cartKey, key, value)}
      />
      {canSetPrice && (
        <MoneyField label={priceTexts("label")} value={price} currency={currency} hint={hint} onChange={changePrice} />
      )}
      {priceSet && !askPrice && hasListPrice && (
        <Button
          label={priceTexts("reset")}
          icon={Undo2}
          variant="ghost"
          size="md"
          onPress={() => cart.setPrice(cartKey, key, null, listPrice)}
        />
      )}
      {allowDiscount && (
        <NumberField
          label={t("discount")}
          unit={t("discountUnit")}
          value={discount}
          max={100}
          step={DISCOUNT_STEP}
          onChange={(value) => cart.update(cartKey, key, { discount: value || undefined })}
          onEmpty={() => cart.update(cartKey, key, { discount: undefined })}
        />
      )}
      {allowNote && (
        <Field
          label={t("note")}
          placeholder={t("notePlaceholder")}
          optional
          value={note}
          maxLength={NOTE_MAX}
          onChangeText={(text) => cart.update(cartKey, key, { note: text.slice(0, NOTE_MAX) || undefined })}
        />
      )}
    </>
  );
}
