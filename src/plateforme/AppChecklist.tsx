import { useTranslations } from "use-intl";
import { type AppSlug, CATEGORIES, type CatalogApp } from "@/contract/catalogue";
import { APP_ICONS } from "@/shell/domains/apps";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { ChoiceRow, type ChoiceState } from "./ChoiceRow";

type AppChecklistProps = {
  apps: readonly CatalogApp[];
  stateOf: (slug: AppSlug) => ChoiceState;
  onToggle: (slug: AppSlug) => void;
  only?: (slug: AppSlug) => boolean;
};

/** The catalogue's apps by category, to tick. */
export function AppChecklist({ apps, stateOf, onToggle, only = () => true }: AppChecklistProps) {
  const t = useTranslations("catalog");
  const perMonth = useTranslations("common")("perMonth");
  const { format } = useMoneyFormat();
  return CATEGORIES.map((category) => {
    const own = apps.filter((app) => app.category === category && only(app.slug));
    if (!own.length) return null;
    return (
      <Section key={category} title={t(`categories.${category}.name`)}>
        <ListGroup inset={68}>
          {own.map(({ slug, priceUsd }) => (
            <ChoiceRow
              key={slug}
              value={slug}
              kind="checkbox"
              icon={APP_ICONS[slug]}
              title={t(`apps.${slug}.name`)}
              subtitle={t(`apps.${slug}.tagline`)}
              price={format(priceUsd, "USD")}
              priceCaption={perMonth}
              onToggle={onToggle}
              {...stateOf(slug)}
            />
          ))}
        </ListGroup>
      </Section>
    );
  });
}
