import { useTranslations } from "use-intl";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import type { CaisseCart } from "../cart/cart";

type ClearQuestionProps = {
  visible: boolean;
  onClose(): void;
  cart: CaisseCart;
  total: string;
  onConfirm(): void;
};

/** Before a cart is emptied. */
export function ClearQuestion({ visible, onClose, cart, total, onConfirm }: ClearQuestionProps) {
  const t = useTranslations("erp.caisse.cart");
  const cleared = t("clearBody", { count: cart.lines.length, total });
  return (
    <ConfirmSheet
      visible={visible}
      onClose={onClose}
      title={t("clearTitle")}
      message={cart.orderId ? `${cleared} ${t("keptStays")}` : cleared}
      confirmLabel={t("clear")}
      cancelLabel={t("clearKeep")}
      tone="danger"
      onConfirm={onConfirm}
    />
  );
}
