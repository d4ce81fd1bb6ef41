import { useIsRestoring } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import {
  type StockOperation,
  type StockScrap,
  type StockShortage,
  stockOperationCreateSchema,
  stockScrapCreateSchema,
  stockShortageSchema,
} from "@/contract/stock";
import { FormScreen, placeOf, useLookupAll, useQuantity, useSheet, useSpace } from "@/erp/framework";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { FilterChips } from "@/ui/FilterChips";
import { dots } from "@/ui/say";
import { stockKey } from "./data";
import { useOperationCode } from "./OperationsList";
import { ScrapFields } from "./ScrapFields";
import { TransferFields } from "./TransferFields";
import { type Nature, type OperationFormValues, operationBody, scrapSource, startValues } from "./transferValues";

const NATURES = ["transfer", "scrap"] as const;

/** Which text tells of a field's problem, where the two go by other names. */
const PROBLEMS = {
  pickingTypeId: "type",
  locationId: "location",
  locationDestId: "location",
  scrapLocationId: "location",
  productId: "product",
  lotId: "lot",
  reasonIds: "reasons",
} as const;

const scrapPlace = (space: string) => ({
  path: `/erp/${space}/stock/scraps`,
  key: stockKey(space, "scrap", 0),
  refresh: [stockKey(space)],
  list: `/erp/${space}/stock/rebuts`,
});

/** A receipt, a delivery, a transfer, or goods that leave the stock as scrap. */
export function OperationNew() {
  const t = useTranslations("erp.stock.new");
  const operations = useTranslations("erp.stock.operations.new");
  const space = useSpace();
  const code = useOperationCode();
  const asked = useLocalSearchParams<{ nature?: string }>().nature;
  const [nature, setNature] = useState<Nature>(asked === "scrap" ? "scrap" : "transfer");
  const types = useLookupAll(space, { kind: "picking-type", filter: code ?? "internal" });
  const all = useLookupAll(space, { kind: "location" });
  const bins = useLookupAll(space, { kind: "location", filter: "scrap" });
  const isRestoring = useIsRestoring(); // nothing loads meanwhile, and the form would begin without its defaults
  const places = all.data?.items ?? [];
  const shortage = useSheet<StockShortage>();
  const [replaced, setReplaced] = useState<{ source: LookupOption | null }>(); // nothing is scrapped from there
  const isScrap = nature === "scrap";
  const title = isScrap ? t("title.scrap") : operations(code ?? "internal"); // the button that led here says the same
  return (
    <FormScreen<OperationFormValues, StockOperation | StockScrap>
      record={isScrap ? scrapPlace(space) : placeOf(space, "operation", 0)}
      texts="erp.stock.new"
      eyebrow={t("eyebrow")}
      title={title}
      saveLabel={t(`save.${nature}`)}
      ready={!isRestoring && ![types, all, bins].some(({ isLoading }) => isLoading)}
      complete={[types, all, bins].every(({ data }) => data)}
      network={() => "required"}
      schema={isScrap ? stockScrapCreateSchema : stockOperationCreateSchema}
      initial={(_, typed) =>
        startValues({ types: types.data?.items, places, bins: bins.data?.items }, nature, typed?.pickingTypeId)
      }
      body={(values) => operationBody(values, nature)}
      label={({ productId, partnerId }) => dots(title, (isScrap ? productId : partnerId)?.label)}
      errorText={(path) => {
        if (path.startsWith("lines."))
          return t(path.endsWith(".productId") ? "errors.lineProduct" : "errors.lineQuantity");
        return path in PROBLEMS ? t(`errors.${PROBLEMS[path as keyof typeof PROBLEMS]}`) : undefined;
      }}
      savedMessage={(made) =>
        "productId" in made
          ? t("savedScrap", { reference: made.reference || made.product })
          : t("savedTransfer", { reference: made.reference })
      }
      onError={async (failure) => {
        const details = stockShortageSchema.safeParse(failure.details);
        if (!isScrap || failure.code !== "stock_insufficient_quantity" || !details.success) return false;
        shortage.open(details.data);
        return true;
      }}
    >
      {(form, { locationId }) => (
        <>
          <FilterChips
            label={t("natureLabel")}
            value={nature}
            onChange={(chosen) => {
              setNature(chosen);
              form.set("force", false);
              const source = chosen === "scrap" ? scrapSource(locationId, places) : replaced?.source;
              if (source === undefined || source === locationId) return;
              form.set("locationId", source);
              setReplaced(chosen === "scrap" ? { source: locationId } : undefined);
            }}
            options={NATURES.map((value) => ({ value, label: t(`nature.${value}`) }))}
          />
          {isScrap ? <ScrapFields form={form} /> : <TransferFields form={form} code={code} places={places} />}
          <ShortageSheet
            sheet={shortage}
            location={locationId?.label}
            onConfirm={() => {
              form.set("force", true);
              void form.submit();
            }}
          />
        </>
      )}
    </FormScreen>
  );
}

type ShortageSheetProps = {
  sheet: ReturnType<typeof useSheet<StockShortage>>;
  location?: string;
  onConfirm: () => void;
};

/** More is scrapped than the stock knows of: on purpose? */
function ShortageSheet({ sheet, location = "", onConfirm }: ShortageSheetProps) {
  const t = useTranslations("erp.stock.new");
  const number = useQuantity();
  const { subject } = sheet;
  return (
    <ConfirmSheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={t("shortageTitle")}
      message={
        subject &&
        t("shortageMessage", {
          ...subject,
          location: subject.location ?? location,
          available: number(subject.available, subject.decimals),
        })
      }
      confirmLabel={t("scrapAnyway")}
      cancelLabel={t("shortageBack")}
      tone="danger"
      onConfirm={onConfirm}
    />
  );
}
