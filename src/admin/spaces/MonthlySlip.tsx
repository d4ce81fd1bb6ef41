import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { carteMvPresente } from "@/contract/card";
import { type AppSlug, cdfOf, quote } from "@/contract/catalogue";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useCatalogNames } from "../useCatalogNames";

/** What a space costs a month. The lines follow the price rules; the total is what the platform bills. */
export function MonthlySlip({ space }: { space: AdminSpace }) {
  const t = useTranslations("admin.space");
  const own = useTranslations("erp.admin.space");
  const { format } = useMoneyFormat();
  const { appName, solutionName } = useCatalogNames();
  const { companyName, city, subdomain, solution, apps, hiddenApps, removing, monthlyUsd: billed } = space;
  const { solutionLine, lines, users, monthlyUsd } = quote({ solution, apps });
  const usd = (amount: number) => format(amount, "USD");
  const noteOf = (slug: AppSlug) =>
    hiddenApps.includes(slug) ? own("hiddenBilled") : removing.includes(slug) ? own("removing") : undefined;
  return (
    <Slip accessibilityLabel={t("subscription")}>
      <SlipHeader kind={t("subscription")} issuer={companyName} issuerDetail={dots(city, addressOf(subdomain))} />
      <SlipDivider />
      {solutionLine && (
        <SlipSection title={t("activityHeading")}>
          <LeaderRow
            label={t("toolsOf", { solution: solutionName(solutionLine.slug) })}
            value={usd(solutionLine.priceUsd)}
          />
        </SlipSection>
      )}
      <SlipSection title={t("apps")}>
        {lines.map(({ slug, priceUsd, free }) => (
          <LeaderRow
            key={slug}
            label={appName(slug)}
            value={free ? t("free") : usd(priceUsd)}
            valueColor={free ? colors.mutedForeground : undefined}
            detail={noteOf(slug)}
          />
        ))}
        <LeaderRow label={t("users", { count: String(users) })} value={t("included")} muted />
        {carteMvPresente(space) && monthlyUsd > 0 && (
          <LeaderRow label={t("mvOffer")} value={`\u2212${usd(monthlyUsd)}`} valueColor={colors.crimsonInk} strong />
        )}
      </SlipSection>
      <SlipDivider solid />
      <SlipTotal label={t("total")} amount={billed} amountCdf={cdfOf(billed)} caption={t("estimate")} />
    </Slip>
  );
}
