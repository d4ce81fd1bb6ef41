import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import { type Form, FormNumber, FormRelation, FormText, useLookupAll, useSpace } from "@/erp/framework";
import type { OperationFormValues } from "./transferValues";

const PIECE = { min: 1, max: 1, decimals: 0 }; // what a serial number stands for
const ANY = { min: 0.01, decimals: 2 };

export function ScrapFields({ form }: { form: Form<OperationFormValues> }) {
  const t = useTranslations("erp.stock.new");
  const space = useSpace();
  const reasons = useLookupAll(space, { kind: "scrap-reason" }).data?.items ?? [];
  const { productId: product, uomId } = form.values;
  const { uomId: unitId, tracking } = product?.extra ?? {};
  const isSerial = tracking === "serial";
  const askAgain = () => form.set("force", false); // another scrap meets the stock anew
  const choose = (chosen: LookupOption | null) => {
    const { uomId: id, uom, tracking: own } = chosen?.extra ?? {};
    form.set("uomId", typeof id === "number" ? { id, label: String(uom ?? "") } : null);
    form.set("lotId", null);
    if (own === "serial") form.set("quantity", 1);
    askAgain();
  };
  return (
    <>
      <FormRelation form={form} name="productId" text="product" kind="product" required onChange={choose} />
      <FormNumber
        form={form}
        name="quantity"
        required
        hint={isSerial ? t("serialHint") : ""}
        unit={uomId?.label}
        {...(isSerial ? PIECE : ANY)}
        onChange={askAgain}
      />
      {typeof unitId === "number" && (
        <FormRelation
          form={form}
          name="uomId"
          text="uom"
          kind="uom"
          parent={unitId}
          preload
          required
          onChange={askAgain}
        />
      )}
      {product && (isSerial || tracking === "lot") && (
        <FormRelation
          form={form}
          name="lotId"
          text={isSerial ? "serial" : "lot"}
          kind="lot"
          parent={product.id}
          required
          onChange={askAgain}
        />
      )}
      <FormRelation
        form={form}
        name="locationId"
        text="scrapFrom"
        kind="location"
        filter="internal"
        preload
        required
        onChange={askAgain}
      />
      <FormRelation form={form} name="scrapLocationId" text="scrapTo" kind="location" filter="scrap" preload required />
      {reasons.length > 0 && (
        <FormRelation form={form} name="reasonIds" text="reasons" kind="scrap-reason" preload multiple />
      )}
      <FormText form={form} name="origin" hint={t("scrapOriginHint")} />
    </>
  );
}
