import Wallet from "lucide-react-native/icons/wallet";
import { useTranslations } from "use-intl";
import type { PaymentItem } from "@/contract/facturation";
import { useDates } from "@/core/dates";
import { ListScreen, useList, useSheet, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { paymentList, usePaymentStatus } from "./data";
import { PaymentDetailSheet } from "./PaymentDetailSheet";

/** What the space's customers paid. */
export function PaymentsList() {
  const space = useSpace();
  const list = useList(paymentList(space));
  const { open, ...sheet } = useSheet<PaymentItem>();
  return (
    <>
      <ListScreen list={list} texts="erp.facturation.payments" icon={Wallet}>
        {(payment) => <PaymentRow payment={payment} onPress={() => open(payment)} />}
      </ListScreen>
      <PaymentDetailSheet space={space} sheet={sheet} />
    </>
  );
}

function PaymentRow({ payment, onPress }: { payment: PaymentItem; onPress(): void }) {
  const t = useTranslations("erp.facturation.payments");
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { label, tone } = usePaymentStatus()(payment);
  const { partner, reference, date, journal, amount } = payment;
  return (
    <ListRow
      title={partner?.name ?? t("noPartner")}
      meta={dots(reference ?? t("draftRef"), dates.list(date))}
      subtitle={journal ?? undefined}
      value={format(amount.amount, amount.currency)}
      valueCaption={cdf(amount)}
      valueCaptionMono
      pill={label}
      pillTone={tone}
      onPress={onPress}
    />
  );
}
