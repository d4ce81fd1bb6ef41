import PackageX from "lucide-react-native/icons/package-x";
import { useTranslations } from "use-intl";
import type { StockScrapItem } from "@/contract/stock";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useGroupTexts, useList, useQuantity, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { scrapList } from "./data";

/** What left the stock because it was broken, expired or lost. */
export function ScrapsList() {
  const space = useSpace();
  return (
    <ListScreen
      list={useList(scrapList(space))}
      texts="erp.stock.scraps"
      icon={PackageX}
      avatar
      create={{ to: `/erp/${space}/stock/operations/nouvelle?nature=scrap`, network: "required", inEmpty: true }}
    >
      {(scrap) => <ScrapRow space={space} scrap={scrap} />}
    </ListScreen>
  );
}

function ScrapRow({ space, scrap }: { space: string; scrap: StockScrapItem }) {
  const t = useTranslations("erp.stock.scraps");
  const states = useGroupTexts("erp.stock.scraps.state");
  const dates = useDates();
  const number = useQuantity();
  const { reference, product, quantity, decimals, uom, date, lot, location, origin, reasons, state, operation } = scrap;
  return (
    <ListRow
      icon={PackageX}
      title={product}
      titleLines={2}
      subtitle={dots(dates.when(date), lot && t("lot", { lot }), location && t("from", { location }))}
      meta={dots(reference, origin ?? operation?.reference, reasons.join(", "))}
      value={number(quantity, decimals)}
      valueCaption={uom}
      pill={states(state)}
      pillTone={state === "done" ? "success" : "neutral"}
      accessibilityHint={operation ? t("openOperation", { reference: operation.reference }) : undefined}
      onPress={operation ? () => openRecord(space, "operation", operation.id) : undefined}
    />
  );
}
