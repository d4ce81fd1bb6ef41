import { useTranslations } from "use-intl";
import type { CaissePaymentTotal } from "@/contract/caisse";
import { RowGroup } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { paymentIcon } from "./paymentIcon";

/** What came in by each payment method; nothing where nothing did. */
export function PaymentTotals({ title, payments }: { title: string; payments: CaissePaymentTotal[] }) {
  const t = useTranslations("erp.caisse.hub");
  const { format, cdf } = useMoneyFormat();
  return (
    <RowGroup title={title}>
      {payments.map(({ methodId, kind, name, count, amount }) => (
        <ListRow
          key={methodId}
          icon={paymentIcon(kind)}
          title={name}
          titleLines={2}
          subtitle={t("paymentCount", { count })}
          value={format(amount.amount, amount.currency)}
          valueCaption={cdf(amount)}
          valueCaptionMono
        />
      ))}
    </RowGroup>
  );
}
