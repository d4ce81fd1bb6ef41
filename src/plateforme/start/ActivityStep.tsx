import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import {
  type AppSlug,
  getSolution,
  requiresTransitively,
  type SolutionSlug,
  unavailableApps,
} from "@/contract/catalogue";
import type { PlatformCatalog } from "@/contract/spaces";
import { AppChecklist } from "@/plateforme/AppChecklist";
import { ChoiceRow, type ChoiceState } from "@/plateforme/ChoiceRow";
import { SOLUTION_ICONS } from "@/shell/spaces/solutions";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { StepError } from "./StepError";
import type { StepProps } from "./steps";

/** The trade, which brings its apps, and others beside them. */
export function ActivityStep({ draft, set, errors, spot, catalog }: StepProps & { catalog: PlatformCatalog }) {
  const t = useTranslations("catalog");
  const own = useTranslations("start.apps");
  const off = useTranslations("erp.plateforme.start")("unavailable");
  const perMonth = useTranslations("common")("perMonth");
  const { format } = useMoneyFormat();
  const stateOf = useStates(draft, catalog);
  const { picked } = draft;
  const choose = (solution: SolutionSlug) => {
    const included = getSolution(solution)?.apps ?? [];
    set("solution", solution);
    set(
      "picked",
      picked.filter((slug) => !included.includes(slug)),
    );
  };
  const toggle = (slug: AppSlug) =>
    set("picked", picked.includes(slug) ? picked.filter((one) => one !== slug) : [...picked, slug]);
  return (
    <>
      <View {...spot(errors.apps ? "apps" : "solution")} style={styles.activities}>
        <StepError code={errors.solution ?? errors.apps} />
        <ListGroup inset={68}>
          {catalog.solutions.map(({ slug, apps, moduleUsd }) => {
            const isOff = catalog.availability.disabledSolutions.includes(slug);
            return (
              <ChoiceRow
                key={slug}
                value={slug}
                kind="radio"
                icon={SOLUTION_ICONS[slug]}
                title={t(`solutions.${slug}.name`)}
                subtitle={t(`solutions.${slug}.tagline`)}
                detail={t("includes", { apps: apps.map((one) => t(`apps.${one}.name`)).join(", ") })}
                price={format(moduleUsd, "USD")}
                priceCaption={perMonth}
                checked={slug === draft.solution}
                disabled={isOff}
                pill={isOff ? off : undefined}
                onToggle={choose}
              />
            );
          })}
        </ListGroup>
      </View>
      <Section title={own("extra")} description={own("extraLead")} />
      <AppChecklist apps={catalog.apps} stateOf={stateOf} onToggle={toggle} />
    </>
  );
}

function useStates({ solution, picked }: StepProps["draft"], { availability }: PlatformCatalog) {
  const t = useTranslations("erp.plateforme.start");
  const names = useTranslations("catalog.apps");
  const included = (solution && getSolution(solution)?.apps) || [];
  const off = unavailableApps(availability);
  return (slug: AppSlug): ChoiceState => {
    const forced = { checked: true, locked: true, pillTone: "info" as const };
    if (included.includes(slug)) return { ...forced, pill: t("included") };
    if (picked.includes(slug)) return { checked: true };
    const needing = [...included, ...picked].filter((one) => requiresTransitively(one).has(slug));
    if (needing.length) {
      const apps = needing.map((one) => names(`${one}.name`)).join(", ");
      return { ...forced, pill: t("auto"), detail: t("requiredBy", { apps }) };
    }
    return off.has(slug) ? { checked: false, disabled: true, pill: t("unavailable") } : { checked: false };
  };
}

const styles = StyleSheet.create({ activities: { gap: spacing.xl } });
