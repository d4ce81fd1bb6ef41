import { useState } from "react";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { MoneyField } from "@/ui/MoneyField";
import { Sheet } from "@/ui/Sheet";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

/** A product that is sold at a price typed in. */
export type PriceTarget = { id: number; name: string; listPrice: number; initial?: number | null };
type PriceSheetProps = {
  visible: boolean;
  onClose(): void;
  name: string;
  currency: string;
  cdfRate?: number | null;
  listPrice: number; // 0: none
  initial?: number | null;
  onSubmit(price: number): void; // the caller closes the sheet
};

export function PriceSheet(props: PriceSheetProps) {
  const { visible, onClose, name, currency, cdfRate, listPrice, initial = null, onSubmit } = props;
  const t = useTranslations("erp.caisse.price");
  const { format } = useMoneyFormat();
  const [wasVisible, setWasVisible] = useState(false);
  const [price, setPrice] = useState<number | null>(null);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) setPrice(initial);
  }
  const isPrice = price !== null && price > 0;
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={t("title", { name })}
      footer={<Button label={t("set")} disabled={!isPrice} onPress={() => isPrice && onSubmit(price)} />}
    >
      <MoneyField
        label={t("label")}
        value={price}
        onChange={setPrice}
        currency={currency}
        cdfRate={cdfRate}
        hint={listPrice > 0 ? t("hint", { price: format(listPrice, currency) }) : t("hintFree")}
        autoFocus
      />
    </Sheet>
  );
}
