import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import {
  type AppSlug,
  CATEGORIES,
  type Category,
  quote,
  type SolutionSlug,
  unavailableApps,
} from "@/contract/catalogue";
import { RowList } from "@/erp/framework/list/RowList";
import { useCatalog } from "@/plateforme/reads";
import { APP_ICONS } from "@/shell/domains/apps";
import { SOLUTION_ICONS } from "@/shell/spaces/solutions";
import { FilterChips } from "@/ui/FilterChips";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { AppSheet } from "./AppSheet";
import { SolutionSheet } from "./SolutionSheet";
import { useMoney } from "./useMoney";

type Offer =
  | { kind: "solution"; id: SolutionSlug; category?: undefined }
  | { kind: "app"; id: AppSlug; category: Category; priceUsd: number };

/** All that the platform offers, and what it costs. Open to everybody. */
export function Catalog() {
  const t = useTranslations("erp.plateforme.catalog");
  const lead = useTranslations("catalog")("lead");
  const { catalog, refetch } = useCatalog();
  const { solutions, apps, availability, pricing } = catalog;
  const [filter, setFilter] = useState<"solutions" | "apps">("solutions");
  const [open, setOpen] = useState<{ offer: Offer; isVisible: boolean }>();
  const off = unavailableApps(availability);
  const isOff = ({ kind, id }: Offer) => (kind === "app" ? off.has(id) : availability.disabledSolutions.includes(id));
  const offers: Offer[] =
    filter === "solutions"
      ? solutions.map(({ slug }) => ({ kind: "solution", id: slug }))
      : CATEGORIES.flatMap((category) =>
          apps
            .filter((app) => app.category === category)
            .map(({ slug, priceUsd }) => ({ kind: "app" as const, id: slug, category, priceUsd })),
        );
  const sheet = open && {
    visible: open.isVisible,
    unavailable: isOff(open.offer),
    cdfRate: pricing.usdToCdf,
    onClose: () => setOpen({ ...open, isVisible: false }),
  };
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: offers, refresh: refetch }}
        heading={filter === "apps" ? ({ category }) => category ?? "" : undefined}
        caption={(category) => <CategoryHeader category={category as Category} />}
        header={
          <>
            <ScreenTitle
              eyebrow={t("eyebrow")}
              title={t("title")}
              lead={filter === "solutions" ? t("leadSolutions") : lead}
            />
            <FilterChips
              label={t("title")}
              value={filter}
              onChange={setFilter}
              options={[
                { value: "solutions", label: t("solutions"), count: solutions.length },
                { value: "apps", label: t("apps"), count: apps.length },
              ]}
            />
          </>
        }
        fallback={null}
      >
        {(offer) => (
          <OfferRow offer={offer} unavailable={isOff(offer)} onOpen={() => setOpen({ offer, isVisible: true })} />
        )}
      </RowList>
      {sheet && open.offer.kind === "solution" && <SolutionSheet slug={open.offer.id} {...sheet} />}
      {sheet && open.offer.kind === "app" && <AppSheet slug={open.offer.id} {...sheet} />}
    </Screen>
  );
}

function CategoryHeader({ category }: { category: Category }) {
  const t = useTranslations("catalog.categories");
  return (
    <View style={styles.category}>
      <T variant="smallStrong" color={colors.mutedForeground} role="heading" aria-level={2}>
        {t(`${category}.name`)}
      </T>
      <T variant="caption" color={colors.mutedForeground}>
        {t(`${category}.description`)}
      </T>
    </View>
  );
}

function OfferRow({ offer, unavailable, onOpen }: { offer: Offer; unavailable: boolean; onOpen: () => void }) {
  const t = useTranslations("catalog");
  const own = useTranslations("erp.plateforme.catalog");
  const perMonth = useTranslations("common")("perMonth");
  const { usd } = useMoney();
  const shown =
    offer.kind === "app"
      ? {
          icon: APP_ICONS[offer.id],
          title: t(`apps.${offer.id}.name`),
          subtitle: t(`apps.${offer.id}.tagline`),
          value: usd(offer.priceUsd),
          valueCaption: perMonth,
        }
      : {
          icon: SOLUTION_ICONS[offer.id],
          title: t(`solutions.${offer.id}.name`),
          subtitle: t(`solutions.${offer.id}.tagline`),
          value: usd(quote({ solution: offer.id }).monthlyUsd),
          valueCaption: own("from"),
        };
  return <ListRow {...shown} titleLines={2} pill={unavailable ? own("unavailable") : undefined} onPress={onOpen} />;
}

const styles = StyleSheet.create({ category: { gap: 2 } });
