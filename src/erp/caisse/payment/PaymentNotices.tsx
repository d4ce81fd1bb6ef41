import { router } from "expo-router";
import { useTranslations } from "use-intl";
import { useConnectivity } from "@/offline/connectivity";
import type { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import { Button } from "@/ui/Button";
import { caisseHref } from "../caisseHref";
import { PendingSaleNotice } from "../cart/PendingSaleNotice";
import { Notice } from "../Notice";
import type { PaymentFormProps } from "./PaymentForm";

type PaymentNoticesProps = Pick<
  PaymentFormProps,
  "space" | "configId" | "tableId" | "pending" | "isSending" | "sellsOffline"
> & {
  keys: IntentKeyHolder;
  needsCustomer: boolean;
  isChangeShort: boolean;
  failure?: string;
  onChooseCustomer(): void;
};

/** Why the cart can't be charged as it stands. */
export function PaymentNotices(props: PaymentNoticesProps) {
  const { space, configId, tableId, pending, isSending, sellsOffline, keys, needsCustomer, isChangeShort, failure } =
    props;
  const t = useTranslations("erp.caisse.payment");
  const choose = useTranslations("erp.caisse.cart")("chooseCustomer");
  const { online } = useConnectivity();
  const next = () => router.dismissTo(caisseHref.sale(space, configId)); // this sale's screens go
  return (
    <>
      {pending && !(isSending && online) ? (
        <PendingSaleNotice
          sale={pending}
          space={space}
          configId={configId}
          keys={keys}
          onNext={tableId === null && !isSending ? next : undefined}
        />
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
