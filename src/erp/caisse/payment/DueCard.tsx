import type { UseQueryResult } from "@tanstack/react-query";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaissePreview } from "@/contract/caisse";
import { money } from "@/contract/fields";
import { isNetworkError } from "@/core/apiError";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ErrorState } from "@/ui/ErrorState";
import { Money } from "@/ui/Money";
import { Skeleton, SkeletonGroup } from "@/ui/Skeleton";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { Notice } from "../Notice";
import { isPriceRefused, useCaisseError } from "../useCaisseError";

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
  if (!data && error && !isFetching) return <NoDue error={error} onRetry={() => void refetch()} />;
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

function NoDue({ error, onRetry }: { error: Error; onRetry(): void }) {
  const failed = useTranslations("erp.caisse.payment")("previewFailed");
  const retry = useTranslations("app.ui.error")("retry");
  const errorText = useCaisseError();
  if (!isNetworkError(error) && !isPriceRefused(error))
    return <ErrorState error={error} title={failed} onRetry={onRetry} />;
  // The kit's own words would say that it was never consulted, and know no way back to the list price.
  const message = `${failed} ${errorText(error)}`;
  return (
    <Notice
      tone="attention"
      action={<Button label={retry} icon={RotateCw} variant="outline" size="md" onPress={onRetry} />}
    >
      {message}
    </Notice>
  );
}
