import { useTranslations } from "use-intl";
import type { useSheet } from "@/erp/framework";
import { openScreen } from "@/erp/framework";
import { caisseHref } from "../caisseHref";
import { useCart } from "../cart/carts";
import { useCaisseArticleForm } from "../data";
import { success } from "../haptics";
import { tellTill } from "../tellTill";
import { CartSheet } from "./CartSheet";
import { LineSheet } from "./LineSheet";
import { LookupSheet } from "./LookupSheet";
import { PriceSheet, type PriceTarget } from "./PriceSheet";
import { addToCart, type Offer } from "./useOffer";
import type { Found } from "./useScanToCart";
import { useSellHere } from "./useSellHere";
import type { Till } from "./useTill";

type SheetOf<Subject = void> = ReturnType<typeof useSheet<Subject>>;
type SaleSheetsProps = {
  till: Till;
  offer(offer: Offer): boolean;
  sheets: { cart: SheetOf; line: SheetOf<string>; price: SheetOf<PriceTarget>; lookup: SheetOf<Found> };
  onCreate(code: string): void;
};

/** What the sale screen opens over itself. */
export function SaleSheets({ till, offer, sheets, onCreate }: SaleSheetsProps) {
  const t = useTranslations("erp.caisse.sale");
  const { space, configId, tableId, cartKey, config, currency, cdfRate, catalog, hasTable } = till;
  const { cart, line, price, lookup } = sheets;
  const edited = useCart(cartKey).lines.find(({ key }) => key === line.subject);
  const product = catalog?.products.find(({ id }) => id === edited?.productId);
  const target = price.subject;
  return (
    <>
      <CartSheet
        visible={cart.visible}
        onClose={cart.onClose}
        cartKey={cartKey}
        catalog={catalog}
        currency={currency}
        cdfRate={cdfRate}
        restaurant={hasTable}
        onPickCustomer={() => {
          cart.onClose();
          openScreen(caisseHref.customers(space, configId, tableId, cartKey));
        }}
        onEditLine={(key) => {
          cart.onClose();
          line.open(key);
        }}
      />
      <LineSheet
        visible={line.visible}
        onClose={line.onClose}
        cartKey={cartKey}
        lineKey={line.subject}
        allowNote={!!config?.restaurant}
        allowDiscount={!!config?.manualDiscount}
        decimals={product && !product.toWeight ? 0 : 3} // one that the phone lacks may be sold by weight
        canSetPrice={!!config?.canSetPrice}
        listPrice={product?.price.amount}
        askPrice={product?.askPrice}
        currency={currency}
      />
      <PriceSheet
        visible={price.visible}
        onClose={price.onClose}
        name={target?.name ?? ""}
        currency={currency}
        cdfRate={cdfRate}
        listPrice={target?.listPrice ?? 0}
        initial={target?.initial}
        onSubmit={(amount) => {
          price.onClose();
          if (!target || !addToCart(cartKey, { id: target.id, name: target.name, price: amount }, true)) return;
          success();
          tellTill(t("added", { name: target.name }), "success");
        }}
      />
      <Lookup till={till} offer={offer} sheet={lookup} onCreate={onCreate} />
    </>
  );
}

type LookupProps = Pick<SaleSheetsProps, "till" | "offer" | "onCreate"> & { sheet: SheetOf<Found> };

function Lookup({ till, offer, sheet, onCreate }: LookupProps) {
  const { space, configId, config, online } = till;
  const canManage = !!config?.canManageProducts;
  const isHeld = sheet.visible && sheet.subject?.status === "not_in_pos";
  const form = useCaisseArticleForm(space, configId, isHeld && canManage && online);
  const { selling, sell } = useSellHere(till, offer, sheet.onClose);
  return (
    <LookupSheet
      result={sheet.subject}
      visible={sheet.visible}
      onClose={sheet.onClose}
      canManage={canManage}
      selling={selling}
      categories={form.data?.limitedCategories ? form.data.categories : null}
      categoriesLoading={form.isLoading}
      onCreate={(code) => {
        sheet.onClose();
        onCreate(code);
      }}
      onSell={sell}
    />
  );
}
