import FileText from "lucide-react-native/icons/file-text";
import { useTranslations } from "use-intl";
import { isSaleQuotation, type SaleOrderRow } from "@/contract/ventes";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useList, useRights, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { orderList, useSaleStatus } from "./data";

/** Quotations and the orders that became of them. */
export function OrdersList() {
  const space = useSpace();
  const list = useList(orderList(space));
  const rights = useRights(space, "ventes").data;
  return (
    <ListScreen
      list={list}
      texts="erp.ventes.list"
      icon={FileText}
      create={rights?.create && { to: `/erp/${space}/ventes/nouveau` }}
    >
      {(order) => <OrderRow space={space} order={order} />}
    </ListScreen>
  );
}

function OrderRow({ space, order }: { space: string; order: SaleOrderRow }) {
  const t = useTranslations("erp.ventes.list");
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { label, tone } = useSaleStatus()(order);
  const { id, partner, reference, date, state, validUntil, expired, total } = order;
  const isValid = isSaleQuotation(state) && validUntil && !expired;
  return (
    <ListRow
      title={partner.name}
      meta={dots(reference, dates.medium(date))}
      subtitle={isValid ? t("validUntil", { date: dates.medium(validUntil) }) : undefined}
      value={format(total.amount, total.currency)}
      valueCaption={cdf(total)}
      valueCaptionMono
      pill={label}
      pillTone={tone}
      onPress={() => openRecord(space, "order", id)}
    />
  );
}
