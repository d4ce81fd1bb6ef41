import Truck from "lucide-react-native/icons/truck";
import { useTranslations } from "use-intl";
import type { PurchaseSummary } from "@/contract/achats";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useList, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { stateOf } from "@/ui/stateOf";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { purchaseList, usePurchaseStatus } from "./data";

/** Requests for quotation and the orders that they become. */
export function PurchasesList() {
  const space = useSpace();
  const list = useList(purchaseList(space));
  const mayRead = stateOf(list.query) !== "denied";
  return (
    <ListScreen
      list={list}
      texts="erp.achats.list"
      icon={Truck}
      avatar
      create={mayRead && { to: `/erp/${space}/achats/nouveau`, network: "queue", inEmpty: true }}
    >
      {(purchase) => <PurchaseRow space={space} purchase={purchase} />}
    </ListScreen>
  );
}

function PurchaseRow({ space, purchase }: { space: string; purchase: PurchaseSummary }) {
  const t = useTranslations("erp.achats.list");
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { label, tone } = usePurchaseStatus()(purchase);
  const { id, vendor, reference, dateOrder, datePlanned, receiptStatus, total } = purchase;
  const isAwaited = datePlanned && ["pending", "partial"].includes(receiptStatus ?? "");
  const name = vendor || reference;
  return (
    <ListRow
      avatar={name}
      title={name}
      meta={dots(reference, dates.short(dateOrder))}
      subtitle={isAwaited ? t("planned", { date: dates.short(datePlanned) }) : undefined}
      value={format(total.amount, total.currency)}
      valueCaption={cdf(total)}
      valueCaptionMono
      pill={label}
      pillTone={tone}
      onPress={() => openRecord(space, "purchase", id)}
    />
  );
}
