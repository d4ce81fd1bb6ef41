import X from "lucide-react-native/icons/x";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaissePaymentMethod } from "@/contract/caisse";
import { Card } from "@/ui/Card";
import { IconButton } from "@/ui/IconButton";
import { MoneyField } from "@/ui/MoneyField";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize } from "@/ui/theme";
import { useLeavingRow } from "@/ui/useLeavingRow";
import { paymentIcon } from "../paymentIcon";
import { QuickAmounts } from "./QuickAmounts";
import { useKindLabel } from "./useKindLabel";

type PaymentRowProps = {
  method: CaissePaymentMethod;
  amount: number;
  currency: string;
  cdfRate: number | null;
  due: number; // what this payment alone would have to cover
  removable: boolean;
  disabled: boolean;
  onChange(amount: number | null): void;
  onRemove(): void;
};

/** How much is paid by one method. */
export function PaymentRow(props: PaymentRowProps) {
  const { method, amount, currency, cdfRate, due, removable, disabled, onChange, onRemove } = props;
  const t = useTranslations("erp.caisse.payment");
  const kind = useKindLabel()(method);
  const once = useLeavingRow(method.id);
  const Icon = paymentIcon(method.kind);
  return (
    <Card>
      <View style={styles.head}>
        <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        <View style={styles.texts}>
          <T variant="smallStrong">{method.name}</T>
          {kind && (
            <T variant="caption" color={colors.mutedForeground}>
              {kind}
            </T>
          )}
        </View>
        {removable && (
          <IconButton icon={X} label={t("remove")} variant="ghost" disabled={disabled} onPress={() => once(onRemove)} />
        )}
      </View>
      <MoneyField
        label={t(method.isCash ? "received" : "amount")}
        value={amount}
        currency={currency}
        cdfRate={cdfRate}
        editable={!disabled}
        onChange={(next) => onChange(next)}
      />
      {method.isCash && due > 0 && !disabled && (
        <QuickAmounts due={due} amount={amount} currency={currency} onChange={onChange} />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: 10 },
  texts: { flex: 1 },
});
