import type { ReactNode } from "react";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import { type Composition, isSolutionSlug } from "@/contract/catalogue";
import { COMPANY_SIZES, isSector } from "@/contract/spaceRequest";
import type { PlatformCatalog } from "@/contract/spaces";
import { useAuth } from "@/core/auth";
import { SubscriptionSlip } from "@/plateforme/SubscriptionSlip";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { companyOf, START_STEPS } from "./form";
import { PaymentCard } from "./PaymentCard";
import { SummaryRows } from "./SummaryRows";
import type { StepProps } from "./steps";

type SummaryStepProps = Pick<StepProps, "draft" | "spot"> & {
  onEdit: (step: number) => void;
  composition: Composition;
  catalog: PlatformCatalog;
  subdomain: string;
  validSubdomain: string | null;
  children: ReactNode; // the card
};

/** "Restaurant · + 2 applications" */
export function useChoicesText({ solution, picked }: StepProps["draft"]): string {
  const t = useTranslations("common.slip");
  const names = useTranslations("catalog.solutions");
  return dots(
    isSolutionSlug(solution) ? names(`${solution}.name`) : t("summaryNone"),
    picked.length > 0 && t("summaryExtra", { count: picked.length }),
  );
}

/** The slip to read over before the space is made. */
export function SummaryStep({
  draft,
  spot,
  onEdit,
  composition,
  catalog,
  subdomain,
  validSubdomain,
  children,
}: SummaryStepProps) {
  const t = useTranslations("start");
  const common = useTranslations("common");
  const { principal } = useAuth();
  const { name, sector, size, locale, currency } = draft;
  const { city } = companyOf(draft);
  const sizes: readonly string[] = COMPANY_SIZES;
  const choices = useChoicesText(draft);
  return (
    <>
      <SubscriptionSlip
        kind={common("slip.title")}
        subdomain={validSubdomain ?? undefined}
        issuer={name}
        issuerDetail={city}
        solution={composition.solution}
        apps={composition.apps}
        added={composition.added}
        cdfRate={catalog.pricing.usdToCdf}
        mvOffer
        columns={[
          [{ label: t("company.sector"), value: isSector(sector) ? t(`company.sectors.${sector}`) : "—" }],
          [
            {
              label: t("company.size"),
              value: sizes.includes(size) ? t(`company.sizes.${size as (typeof COMPANY_SIZES)[number]}`) : "—",
            },
          ],
        ]}
      />
      <View {...spot("card")}>
        <PaymentCard>{children}</PaymentCard>
      </View>
      <SummaryRows
        onEdit={onEdit}
        rows={[
          { label: t("account.activity"), value: choices, step: START_STEPS.indexOf("apps") },
          { label: t("account.company"), value: dots(name, city), step: START_STEPS.indexOf("company") },
          {
            label: t("account.address"),
            value: dots(addressOf(subdomain), common(`languages.${locale}`), currency),
            step: START_STEPS.indexOf("address"),
          },
        ]}
      />
      {principal && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("account.signedInAs", { name: principal.name })}
        </T>
      )}
    </>
  );
}
