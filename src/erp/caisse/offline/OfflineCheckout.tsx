import { router, useNavigation } from "expo-router";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseConfig } from "@/contract/caisse";
import { money } from "@/contract/fields";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Money } from "@/ui/Money";
import { MoneyField } from "@/ui/MoneyField";
import { Screen } from "@/ui/Screen";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { useCart } from "../cart/carts";
import { success } from "../haptics";
import { Notice } from "../Notice";
import { ChangeLine } from "../payment/PaymentSummary";
import { QuickAmounts } from "../payment/QuickAmounts";
import { useStayGuard } from "../payment/useStayGuard";
import { tellTill } from "../tellTill";
import { Unhurried } from "../Unhurried";
import { useCaisseError } from "../useCaisseError";
import { shortTicket } from "./offlineTicket";
import { useBlockText } from "./useBlockText";
import { useOfflineCheckout } from "./useOfflineCheckout";

type OfflineCheckoutProps = {
  space: string;
  configId: number;
  cartKey: string;
  config: CaisseConfig;
  typed: number | null; // the cash received; null: the exact amount
  onType(amount: number | null): void;
  onSaving(isSaving: boolean): void; // the caller keeps this on the screen meanwhile
};

/** Cash at the counter without the network: the phone keeps the sale and sends it later. */
export function OfflineCheckout({ onType, onSaving, ...sale }: OfflineCheckoutProps) {
  const { space, configId, cartKey } = sale;
  const t = useTranslations("erp.caisse.offline");
  const counter = useTranslations("erp.caisse.sale");
  const { format } = useMoneyFormat();
  const errorText = useCaisseError();
  const blockText = useBlockText();
  const cart = useCart(cartKey);
  const guard = useStayGuard();
  const navigation = useNavigation();
  const checkout = useOfflineCheckout({
    ...sale,
    onSaving(isSaving) {
      guard.set(isSaving);
      onSaving(isSaving);
    },
  });
  const { verdict, method, currency, cdfRate, pendingCount, due, change, canSell, isSaving } = checkout;

  const sell = async () => {
    const label = (reference: string, amount: number) =>
      t("queuedLabel", { ref: shortTicket(reference), amount: format(amount, currency) });
    try {
      const result = await checkout.sell(label);
      if (result.status === "refused") tellTill(t(`blocks.${result.block}`));
      if (result.status !== "sold") return;
      success();
      tellTill(t("queued"), "success");
      guard.set(false);
      if (navigation.isFocused()) router.replace(caisseHref.offlineTicket(space, configId, result.clientKey));
      else checkout.end();
    } catch (failure) {
      tellTill(errorText(failure));
    }
  };
  return (
    <Screen
      back
      title={t("title")}
      eyebrow={counter("counter")}
      lead={t("lead")}
      footer={
        <>
          {change > 0 && <ChangeLine change={change} currency={currency} cdfRate={cdfRate} />}
          <Unhurried>
            <Button
              size="xl"
              icon={CloudUpload}
              label={due === null ? t("title") : t("validate", { amount: format(due, currency) })}
              loading={isSaving}
              disabled={!canSell}
              onPress={sell}
            />
          </Unhurried>
        </>
      }
    >
      {!verdict.ok && !isSaving && <Notice tone="attention">{blockText(verdict, cart)}</Notice>}
      {!method && <Notice tone="attention">{t("noCash")}</Notice>}
      {pendingCount > 0 && <Notice tone="info">{t("pending", { count: pendingCount })}</Notice>}
      {due !== null && (
        <>
          <Card aria-live="polite">
            <View style={{ gap: spacing.xs }}>
              <T variant="overline" color={colors.mutedForeground}>
                {t("due")}
              </T>
              <Money {...money(due, currency, cdfRate)} size="total" align="left" />
            </View>
          </Card>
          <Received {...checkout} due={due} onType={onType} />
        </>
      )}
    </Screen>
  );
}

type ReceivedProps = Omit<ReturnType<typeof useOfflineCheckout>, "due"> &
  Pick<OfflineCheckoutProps, "onType"> & { due: number };

function Received({ due, received, onType, change, currency, cdfRate, isSaving }: ReceivedProps) {
  const t = useTranslations("erp.caisse.offline");
  const { format } = useMoneyFormat();
  return (
    <Card>
      <MoneyField
        label={t("cash")}
        value={received}
        onChange={(amount) => onType(amount)}
        currency={currency}
        cdfRate={cdfRate}
        editable={!isSaving}
      />
      <QuickAmounts due={due} amount={received} currency={currency} onChange={onType} />
      {change < 0 ? (
        <T variant="smallStrong" color={colors.crimsonInk} aria-live="polite">
          {t("received", { amount: format(-change, currency) })}
        </T>
      ) : (
        <LeaderRow strong label={t("change")} value={format(change, currency)} />
      )}
    </Card>
  );
}
