import { useFormatter, useTranslations } from "use-intl";
import { carteMvPresente } from "@/contract/card";
import type { Space } from "@/contract/spaces";
import { useCatalog } from "@/plateforme/reads";
import { SubscriptionSlip } from "@/plateforme/SubscriptionSlip";
import { Section } from "@/ui/Section";

export function SubscriptionSection({ space }: { space: Space }) {
  const t = useTranslations("erp.plateforme.space");
  const account = useTranslations("account");
  const format = useFormatter();
  const { catalog } = useCatalog();
  const { subdomain, companyName, solution, apps, createdAt } = space;
  const date = format.dateTime(Date.parse(createdAt), { dateStyle: "medium" });
  return (
    <Section title={t("subscription")}>
      <SubscriptionSlip
        kind={t("subscriptionKind")}
        subdomain={subdomain}
        issuer={companyName}
        issuerDetail={account("createdOn", { date })}
        solution={solution}
        apps={apps}
        cdfRate={catalog.pricing.usdToCdf}
        mvOffer={carteMvPresente(space)}
      />
    </Section>
  );
}
