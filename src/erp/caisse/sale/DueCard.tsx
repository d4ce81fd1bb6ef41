import type { UseQueryResult } from "@tanstack/react-query";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaissePreview } from "@/contract/caisse";
import { money } from "@/contract/fields";
import { Card } from "@/ui/Card";
import { ErrorState } from "@/ui/ErrorState";
import { Money } from "@/ui/Money";
import { Skeleton, SkeletonGroup } from "@/ui/Skeleton";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

type DueCardProps = {
  query: UseQueryResult<CaissePreview>;
  due: number | null;
  hasCash: boolean;
  currency: string;
  cdfRate: number | null;
};

/** What the customer has to pay. */
export function DueCard({ query, due, hasCash, currency, cdfRate }: DueCardProps) {
  const t = useTranslations("erp.caisse.payment");
  const { format } = useMoneyFormat();
  const { data, error, isFetching, refetch } = query;
  const isRounded = !!data && hasCash && data.dueCash.amount !== data.dueOther.amount;
  if (!data && error && !isFetching)
    return <ErrorState error={error} title={t("previewFailed")} onRetry={() => void refetch()} />;
  return (
    <Card aria-live="polite">
      <View style={{ gap: spacing.xs }}>
        <T variant="overline" color={colors.mutedForeground}>
          {t("due")}
        </T>
        {due !== null ? (
          <Money {...money(due, currency, cdfRate)} size="total" align="left" />
        ) : isFetching ? (
          <SkeletonGroup>
            <Skeleton width={160} height={36} />
          </SkeletonGroup>
        ) : (
          <T>{t("offlineTitle")}</T>
        )}
        {isRounded && (
          <T variant="caption" color={colors.mutedForeground}>
            {t("dueCash", { amount: format(data.dueCash.amount, currency) })}
          </T>
        )}
      </View>
    </Card>
  );
}
