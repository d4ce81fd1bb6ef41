import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { money } from "@/contract/fields";
import { Card } from "@/ui/Card";
import { Money } from "@/ui/Money";
import { asOne, say } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import type { Payment } from "./paymentLines";

type Amounts = { currency: string; cdfRate: number | null };

export function PaymentSummary({ payment, currency, cdfRate }: Amounts & { payment: Payment }) {
  const t = useTranslations("erp.caisse.payment");
  const { format } = useMoneyFormat();
  const { paid, remaining, change } = payment;
  return (
    <Card>
      <LeaderRow label={t("paid")} value={format(paid, currency)} />
      {remaining > 0 && <LeaderRow strong label={t("remaining")} value={format(remaining, currency)} />}
      {change > 0 && (
        <View {...asOne(say(t("change"), format(change, currency)))}>
          <T variant="small" color={colors.mutedForeground}>
            {t("change")}
          </T>
          <Money {...money(change, currency, cdfRate)} size="kpi" color={colors.success} align="left" />
        </View>
      )}
    </Card>
  );
}

/** Beside the button: the cashier reads it with the money in hand. */
export function ChangeLine({ change, currency, cdfRate }: Amounts & { change: number }) {
  const t = useTranslations("erp.caisse.payment");
  return (
    <View style={styles.change} aria-live="polite">
      <T variant="smallStrong" color={colors.success} style={styles.label}>
        {t("change")}
      </T>
      <Money {...money(change, currency, cdfRate)} size="lg" color={colors.success} />
    </View>
  );
}

const styles = StyleSheet.create({
  change: { flexDirection: "row", alignItems: "center", gap: 12 },
  label: { flex: 1 },
});
