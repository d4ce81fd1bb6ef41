import Plus from "lucide-react-native/icons/plus";
import User from "lucide-react-native/icons/user";
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseConfig } from "@/contract/caisse";
import { openScreen, useSheet } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { type PaymentLine, toOrderLines } from "../cart/cart";
import { cart as carts, useCart } from "../cart/carts";
import type { PendingSale } from "../cart/saleOutcome";
import { unpaidRest } from "../cart/unpaidRest";
import { useCaisseOrder } from "../data";
import { Unhurried, UnhurriedOnceThere } from "../Unhurried";
import { DueCard } from "./DueCard";
import { MethodButton } from "./MethodButton";
import { PaymentNotices } from "./PaymentNotices";
import { PaymentRow } from "./PaymentRow";
import { ChangeLine, PaymentSummary } from "./PaymentSummary";
import { firstLines, paymentOf, withAmount, withMethod } from "./paymentLines";
import { RestQuestion } from "./RestQuestion";
import { useFrozen } from "./useFrozen";
import { usePreview } from "./usePreview";
import { useTakePayment } from "./useTakePayment";

export type PaymentFormProps = {
  space: string;
  configId: number;
  tableId: number | null;
  cartKey: string;
  config?: CaisseConfig;
  pending: PendingSale | null;
  place: string;
  chosen?: PaymentLine[];
  onChoose(lines: PaymentLine[]): void;
  sellsOffline: boolean; // in cash
  isSending: boolean;
  onSending(isSending: boolean): void;
};

export function PaymentForm(props: PaymentFormProps) {
  const { space, configId, tableId, cartKey, config, pending, place, chosen, onChoose, isSending } = props;
  const t = useTranslations("erp.caisse.payment");
  const cartTexts = useTranslations("erp.caisse.cart");
  const { format } = useMoneyFormat();
  const { online } = useConnectivity();
  const keys = useIntentKeys();
  const cart = useFrozen(useCart(cartKey), isSending);
  const preview = usePreview(space, configId, cartKey, cart);
  const { data: order } = useCaisseOrder(space, cart.orderId ?? 0);
  const restQuestion = useSheet<number>();
  const { failure, clearFailure, take } = useTakePayment(props, keys);
  const ordered = JSON.stringify(toOrderLines(cart));
  const [asked, setAsked] = useState(ordered);
  if (ordered !== asked) {
    setAsked(ordered);
    restQuestion.onClose(); // it was about another total
  }

  const methods = config?.paymentMethods ?? [];
  const lines = chosen ?? firstLines(methods);
  const payment = paymentOf(lines, methods, preview.data);
  const { due, amounts, dues, paid, remaining, change, isOnAccount, isChangeShort } = payment;
  const total = preview.data?.total;
  const currency = total?.currency ?? config?.currency ?? "USD";
  const cdfRate = total?.amountCdf && total.amount ? total.amountCdf / total.amount : null;
  const needsCustomer = isOnAccount && !cart.partner && !pending;
  const canTake =
    !pending && online && config?.session?.state === "opened" && due !== null && remaining <= 0 && lines.length > 0;
  /** The last payment covers whatever is due by then. */
  const note = (chosen: PaymentLine[], isCharged: boolean) =>
    carts.notePayment(cartKey, [...chosen.slice(0, -1), { ...chosen.at(-1)!, amount: null }], isCharged);
  const set = (next: PaymentLine[]) => {
    onChoose(next);
    if (cart.payment) note(next, false); // else the method that was refused would come back
    clearFailure();
  };
  const unused = methods.find(({ id }) => !lines.some(({ methodId }) => methodId === id));
  const chooseCustomer = () => openScreen(caisseHref.customers(space, configId, tableId, cartKey));
  const charge = () => {
    const payments = lines.map(({ methodId }, index) => ({ methodId, amount: amounts[index]! }));
    onChoose(lines); // the cart is empty a moment before the ticket takes the form's place
    note(lines, true);
    void take(payments, format(paid, currency), () => void preview.refetch());
  };
  const isShare = !pending && !isSending && !cart.isShare && unpaidRest(cart, order) > 0;
  useEffect(() => {
    if (isShare) carts.noteShare(cartKey, "seen"); // perhaps only looked at: "Garder à la table" asks what becomes of the rest
  }, [isShare, cartKey]);
  const submit = () => {
    const unpaid = unpaidRest(cart, order, queryClient.getQueryData(caisseKeys.catalog(space, configId)));
    if (unpaid <= 0) return charge();
    carts.noteShare(cartKey, true); // the rest goes with the payment alone: without one it comes back
    restQuestion.open(unpaid);
  };

  return (
    <Screen
      back
      title={t("title")}
      eyebrow={place}
      contentStyle={styles.content}
      footer={
        <>
          {/* Beside the button that they keep from working: further up they would be out of sight. */}
          <PaymentNotices
            {...props}
            keys={keys}
            needsCustomer={needsCustomer}
            isChangeShort={isChangeShort}
            failure={failure}
            onChooseCustomer={chooseCustomer}
          />
          {change > 0 && <ChangeLine change={change} currency={currency} cdfRate={cdfRate} />}
          {/* Another total, another look: a colleague may have added to it, or the space answers what was asked for it. */}
          <Unhurried key={ordered}>
            <UnhurriedOnceThere isThere={due !== null}>
              <Button
                size="xl"
                label={due === null ? t("validate") : t("validateAmount", { amount: format(paid, currency) })}
                loading={isSending}
                disabled={!canTake || needsCustomer || isChangeShort}
                onPress={submit}
              />
            </UnhurriedOnceThere>
          </Unhurried>
        </>
      }
    >
      <DueCard query={preview} due={due} hasCash={payment.hasCash} currency={currency} cdfRate={cdfRate} />
      <Section title={t("methods")}>
        <View role="radiogroup" aria-label={t("methods")} style={styles.methods}>
          {methods.map((method) => (
            <MethodButton
              key={method.id}
              method={method}
              selected={lines.some(({ methodId }) => methodId === method.id)}
              disabled={isSending}
              onPress={() => set(withMethod(lines, payment, method.id))}
            />
          ))}
        </View>
      </Section>
      {lines.map(({ methodId }, index) => {
        const method = methods.find(({ id }) => id === methodId);
        return (
          method && (
            <PaymentRow
              key={methodId}
              method={method}
              amount={amounts[index]!}
              currency={currency}
              cdfRate={cdfRate}
              due={dues[index]!}
              removable={lines.length > 1}
              disabled={isSending}
              onChange={(amount) => set(withAmount(lines, payment, methodId, amount ?? 0))}
              onRemove={() => set(lines.filter((line) => line.methodId !== methodId))}
            />
          )
        );
      })}
      {unused && due !== null && remaining > 0 && (
        <Button
          label={t("addOther")}
          icon={Plus}
          variant="outline"
          size="md"
          disabled={isSending}
          onPress={() => set(withMethod(lines, payment, unused.id))}
        />
      )}
      {due !== null && <PaymentSummary payment={payment} currency={currency} cdfRate={cdfRate} />}
      <ListGroup>
        <ListRow
          icon={User}
          title={cartTexts("customer")}
          subtitle={cart.partner?.name ?? cartTexts("noCustomer")}
          accessibilityHint={cartTexts("chooseCustomer")}
          disabled={isSending || !!pending}
          onPress={chooseCustomer}
        />
      </ListGroup>
      <RestQuestion sheet={restQuestion} currency={currency} onConfirm={charge} />
    </Screen>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.lg }, // the amount received should show without scrolling
  methods: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
