import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { STOCK_OPERATION_CODES, type StockOperationCode } from "@/contract/stock";
import { type Form, FormDate, FormLines, FormRelation, FormText, useCompanyName, useSpace } from "@/erp/framework";
import { SlipField, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { transferProducts } from "./transferProducts";
import { type OperationFormValues, placesOf } from "./transferValues";

type TransferFieldsProps = {
  form: Form<OperationFormValues>;
  code?: StockOperationCode; // the only kind offered
  places: LookupOption[];
};

export function TransferFields({ form, code, places }: TransferFieldsProps) {
  const t = useTranslations("erp.stock.new");
  const partners = useTranslations("erp.stock.operation.partner");
  const space = useSpace();
  const { pickingTypeId: type } = form.values;
  const kind = STOCK_OPERATION_CODES.find((one) => one === type?.extra?.code) ?? code ?? "internal";
  const moveTo = (chosen: LookupOption | null) => {
    const { locationId, locationDestId } = placesOf(chosen, places);
    if (locationId) form.set("locationId", locationId);
    if (locationDestId) form.set("locationDestId", locationDestId);
  };
  return (
    <>
      <FormRelation
        form={form}
        name="pickingTypeId"
        text="type"
        kind="picking-type"
        filter={code}
        preload
        required
        onChange={moveTo}
      />
      <FormRelation form={form} name="locationId" text="from" kind="location" preload required />
      <FormRelation form={form} name="locationDestId" text="to" kind="location" preload required />
      <FormLines
        form={form}
        name="lines"
        mode="quantities"
        products={transferProducts(space)}
        header={<SlipHead values={form.values} kind={kind} />}
      />
      <T variant="caption" color={colors.mutedForeground}>
        {t("trackedHint")}
      </T>
      {kind !== "internal" && (
        <FormRelation
          form={form}
          name="partnerId"
          label={partners(kind)}
          kind="partner"
          filter={kind === "incoming" ? "vendor" : "customer"}
          preload
        />
      )}
      <FormDate form={form} name="scheduledDate" text="scheduled" min="today" />
      <FormText form={form} name="origin" kind="code" />
    </>
  );
}

function SlipHead({ values, kind }: { values: OperationFormValues; kind: StockOperationCode }) {
  const t = useTranslations("erp.stock.new");
  const kinds = useTranslations("erp.stock.operation.kind");
  const space = useSpace();
  const { locationId, locationDestId } = values;
  return (
    <>
      <SlipHeader kind={kinds(kind)} issuer={useCompanyName(space)} issuerDetail={`${space}.${SPACE_DOMAIN}`} />
      <SlipFields>
        <SlipField label={t("from")} value={locationId?.label ?? "—"} />
        <SlipField label={t("to")} value={locationDestId?.label ?? "—"} />
      </SlipFields>
    </>
  );
}
