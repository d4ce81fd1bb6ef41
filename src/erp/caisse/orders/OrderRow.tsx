import ConciergeBell from "lucide-react-native/icons/concierge-bell";
import Receipt from "lucide-react-native/icons/receipt";
import { useTranslations } from "use-intl";
import type { CaisseOrderRow } from "@/contract/caisse";
import { openScreen } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { useOrderStatus } from "../status";
import { useDayTime } from "../useDayTime";
import { shortRef } from "./shortRef";
import { orderNumber } from "./TicketSlip";

type OrderRowProps = {
  space: string;
  order: CaisseOrderRow;
  anyRegister?: boolean; // its register shows, in place of the cashier
};

/** An order in a list; it opens its ticket. */
export function OrderRow({ space, order, anyRegister }: OrderRowProps) {
  const t = useTranslations("erp.caisse.orders");
  const { format, cdf } = useMoneyFormat();
  const { id, state, config, session, table, partner, cashier, total } = order;
  const status = useOrderStatus()(state);
  const { date, time } = useDayTime()(order.date);
  const reference = shortRef(order.reference);
  const title = orderNumber(order) ?? ((state !== "draft" && reference) || t("pending"));
  const meta = dots(reference !== title && reference, anyRegister && session.name);
  return (
    <ListRow
      icon={state === "draft" ? ConciergeBell : Receipt}
      title={title}
      titleLines={2}
      subtitle={dots(
        date ? `${date} ${time}` : time,
        anyRegister && config.name,
        table ? t("table", { name: table }) : t("counter"),
        partner,
        !anyRegister && cashier,
      )}
      meta={meta || undefined}
      value={format(total.amount, total.currency)}
      valueCaption={cdf(total)}
      valueCaptionMono
      pill={status.label}
      pillTone={status.tone}
      onPress={() => openScreen(caisseHref.order(space, config.id, id))}
    />
  );
}
