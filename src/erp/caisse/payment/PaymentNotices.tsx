import { useTranslations } from "use-intl";
import { useConnectivity } from "@/offline/connectivity";
import type { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import { Button } from "@/ui/Button";
import { PendingSaleNotice } from "../cart/PendingSaleNotice";
import { Notice } from "../Notice";
import type { PaymentFormProps } from "./PaymentForm";

type PaymentNoticesProps = Pick<PaymentFormProps, "space" | "configId" | "pending" | "isSending" | "sellsOffline"> & {
  keys: IntentKeyHolder;
  needsCustomer: boolean;
  isChangeShort: boolean;
  failure?: string;
  onChooseCustomer(): void;
};

/** Why the cart can't be charged as it stands. */
export function PaymentNotices(props: PaymentNoticesProps) {
  const { space, configId, pending, isSending, sellsOffline, keys, needsCustomer, isChangeShort, failure } = props;
  const t = useTranslations("erp.caisse.payment");
  const choose = useTranslations("erp.caisse.cart")("chooseCustomer");
  const { online } = useConnectivity();
  return (
    <>
      {pending && !(isSending && online) ? (
        <PendingSaleNotice sale={pending} space={space} configId={configId} keys={keys} />
      ) : (
        !(online || isSending) && <Notice>{t(sellsOffline ? "offlineCashOnly" : "offline")}</Notice>
      )}
      {needsCustomer && (
        <Notice
          tone="attention"
          action={<Button label={choose} variant="neutral" size="md" onPress={props.onChooseCustomer} />}
        >
          {t("customerRequired")}
        </Notice>
      )}
      {isChangeShort && <Notice tone="attention">{t("changeCashOnly")}</Notice>}
      {failure && <Notice tone="attention">{failure}</Notice>}
    </>
  );
}
