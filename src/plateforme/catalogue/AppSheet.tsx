import { router } from "expo-router";
import Plus from "lucide-react-native/icons/plus";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { type AppSlug, cdfOf, getApp, SOLUTIONS } from "@/contract/catalogue";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { StatusPill } from "@/ui/StatusPill";
import { asOne } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { Features } from "./Features";
import type { OfferSheetProps } from "./SolutionSheet";

export function AppSheet({ slug, visible, unavailable, cdfRate, onClose }: OfferSheetProps<AppSlug>) {
  const t = useTranslations("catalog");
  const own = useTranslations("erp.plateforme.catalog");
  const perMonth = useTranslations("common")("perMonth");
  const { format } = useMoneyFormat();
  const { priceUsd, requires } = getApp(slug)!;
  const price = format(priceUsd, "USD");
  const space = useSpaceWithout(slug);
  const ask = ({ subdomain }: { subdomain: string }) => {
    onClose();
    router.dismissTo({ pathname: "/plateforme/espaces/[subdomain]/ajouter", params: { subdomain, app: slug } });
  };
  const solutions = SOLUTIONS.filter(({ apps }) => apps.includes(slug));
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={t(`apps.${slug}.name`)}
      description={t(`apps.${slug}.tagline`)}
      footer={
        space &&
        !unavailable && (
          <Button label={own("requestFor", { name: space.companyName })} icon={Plus} onPress={() => ask(space)} />
        )
      }
    >
      {unavailable && <StatusPill label={own("unavailable")} />}
      <View {...asOne(t("pricePerMonth", { price }))} style={styles.price}>
        <T variant="kpi">{price}</T>
        <T variant="caption" color={colors.mutedForeground}>
          {`${perMonth} · ${own("cdf", { amount: format(cdfOf(priceUsd, cdfRate), "CDF") })}`}
        </T>
      </View>
      <Features base={`apps.${slug}`} />
      {requires.length > 0 && (
        <T variant="small" color={colors.inkSoft}>
          {t("requires", { apps: requires.map((one) => t(`apps.${one}.name`)).join(", ") })}
        </T>
      )}
      {solutions.length > 0 && (
        <T variant="small" color={colors.inkSoft}>
          {own("inSolutions", { solutions: solutions.map((one) => t(`solutions.${one.slug}.name`)).join(", ") })}
        </T>
      )}
    </Sheet>
  );
}

/** The space worked in, where it doesn't have the app yet. */
function useSpaceWithout(slug: AppSlug) {
  const { principal } = useAuth();
  const { space } = useCurrentSpace();
  const isOpen = principal?.kind === "account" && space?.status === "active";
  return isOpen && !space.apps?.includes(slug) ? space : undefined;
}

const styles = StyleSheet.create({
  price: { flexDirection: "row", flexWrap: "wrap", alignItems: "baseline", gap: spacing.sm },
});
