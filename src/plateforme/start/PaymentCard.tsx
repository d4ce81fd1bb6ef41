import CreditCard from "lucide-react-native/icons/credit-card";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Card } from "@/ui/Card";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";

/** A Mirovia card pays for the space, until money can. */
export function PaymentCard({ children }: { children: ReactNode }) {
  const t = useTranslations("start.account.payment");
  return (
    <Card>
      <View style={styles.head}>
        <CreditCard size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        <T variant="heading" role="heading" aria-level={2}>
          {t("title")}
        </T>
      </View>
      <T variant="small" color={colors.inkSoft}>
        {t("lead")}
      </T>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({ head: { flexDirection: "row", alignItems: "center", gap: spacing.sm } });
