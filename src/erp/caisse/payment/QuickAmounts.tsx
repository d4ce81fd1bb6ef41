import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Chip } from "@/ui/Chip";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { quickAmounts } from "./paymentLines";

type QuickAmountsProps = { due: number; amount: number; currency: string; onChange(amount: number): void };

/** What a customer usually hands over, one tap each. */
export function QuickAmounts({ due, amount, currency, onChange }: QuickAmountsProps) {
  const t = useTranslations("erp.caisse.payment");
  const { format } = useMoneyFormat();
  return (
    <View role="radiogroup" aria-label={t("quick")} style={styles.row}>
      {quickAmounts(due, currency).map((value, index) => (
        <Chip
          key={value}
          label={index ? format(value, currency) : t("exact")}
          hint={index ? undefined : format(value, currency)}
          selected={amount === value}
          onPress={() => onChange(value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: "row", flexWrap: "wrap", gap: 8 } });
