import { useTranslations } from "use-intl";
import { type AppSlug, type Choice, cdfOf, PRICING, quote } from "@/contract/catalogue";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useDates } from "@/core/dates";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

type Field = { label: string; value: string; mono?: boolean };
type SubscriptionSlipProps = {
  kind: string;
  subdomain?: string;
  issuer?: string;
  issuerDetail?: string;
  solution?: string | null;
  apps: readonly AppSlug[];
  added?: readonly AppSlug[]; // that the others brought with them
  before?: Choice; // shows what changes
  columns?: Field[][];
  cdfRate?: number; // francs for a dollar
  mvOffer?: boolean; // a Mirovia card makes it free
};

/** What a space costs a month, as a receipt. */
export function SubscriptionSlip(props: SubscriptionSlipProps) {
  const { kind, subdomain, issuer, issuerDetail, solution, apps, added = [], before, columns = [] } = props;
  const { cdfRate = PRICING.usdToCdf, mvOffer = false } = props;
  const t = useTranslations();
  const slip = useTranslations("common.slip");
  const change = useTranslations("common.addApps");
  const dates = useDates();
  const { format } = useMoneyFormat();
  const usd = (amount: number) => format(amount, "USD");

  const { solutionLine, lines, users, monthlyUsd } = quote({ solution, apps });
  const isFree = mvOffer && monthlyUsd > 0;
  const due = isFree ? 0 : monthlyUsd;
  const isNew = (slug: AppSlug) => !!before && !before.apps?.includes(slug);
  const today = dates.short(Date.now());
  return (
    <Slip accessibilityLabel={t("erp.plateforme.slip.label", { kind, total: usd(due) })}>
      <SlipHeader kind={kind} issuer={issuer} issuerDetail={issuerDetail} date={issuer ? undefined : today} />
      <SlipDivider />
      <SlipField label={slip("address")} value={`${subdomain || slip("addressPlaceholder")}.${SPACE_DOMAIN}`} mono />
      {columns.length > 0 && (
        <SlipFields>
          {columns.map((fields) => (
            <SlipFieldStack key={fields[0]?.label}>
              {fields.map((field) => (
                <SlipField key={field.label} {...field} />
              ))}
            </SlipFieldStack>
          ))}
        </SlipFields>
      )}
      <SlipDivider />
      {solutionLine && (
        <SlipSection title={slip("activity")}>
          <LeaderRow
            label={t(`catalog.solutions.${solutionLine.slug}.name`)}
            detail={t("catalog.moduleLabel")}
            value={usd(solutionLine.priceUsd)}
            strong
          />
        </SlipSection>
      )}
      {lines.length > 0 ? (
        <SlipSection title={slip("apps")}>
          {lines.map(({ slug, priceUsd, free }) => (
            <LeaderRow
              key={slug}
              label={t(`catalog.apps.${slug}.name`)}
              value={usd(priceUsd)}
              strike={free}
              enter={isNew(slug)}
              detail={dots(
                free && t("erp.plateforme.slip.free"),
                added.includes(slug) && slip("auto"),
                isNew(slug) && change("adding"),
              )}
            />
          ))}
          <LeaderRow label={slip("users", { count: users })} value={slip("usersIncluded")} muted />
        </SlipSection>
      ) : (
        <SlipNote>{slip("empty")}</SlipNote>
      )}
      {isFree && (
        <LeaderRow
          label={slip("mvOffer")}
          detail={`${slip("catalogPrice")} ${usd(monthlyUsd)}`}
          value={`\u2212${usd(monthlyUsd)}`}
          valueColor={colors.crimsonInk}
          strong
        />
      )}
      <SlipDivider solid />
      {before && <LeaderRow label={change("current")} value={usd(isFree ? 0 : quote(before).monthlyUsd)} muted />}
      <SlipTotal
        label={before ? change("newTotal") : slip("total")}
        amount={due}
        amountCdf={cdfOf(due, cdfRate)}
        caption={slip("taxNote")}
      />
    </Slip>
  );
}
