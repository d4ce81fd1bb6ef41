import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { AdminSpace, SpaceAppRequest } from "@/contract/admin";
import { carteMvPresente } from "@/contract/card";
import { cdfOf, getApp, quote } from "@/contract/catalogue";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { T } from "@/ui/T";
import { colors, radius, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { TeamPill } from "../statuses";
import { useCatalogNames } from "../useCatalogNames";

type Props = { space: AdminSpace; request: SpaceAppRequest };

/** Which apps, for whom, and what the space costs with them. */
export function AppRequestSlip({ space, request }: Props) {
  const t = useTranslations("erp.admin.appRequest");
  const format = useFormatter();
  const { format: money } = useMoneyFormat();
  const { appName } = useCatalogNames();
  const { reference, status, apps, createdAt, updatedAt, requestedBy, message, note, handledBy } = request;
  const handledOn = format.dateTime(Date.parse(updatedAt), { dateStyle: "medium", timeStyle: "short" });
  return (
    <Slip accessibilityLabel={`${t("kind")} ${reference}`}>
      <SlipHeader
        kind={t("kind")}
        reference={reference}
        date={format.dateTime(Date.parse(createdAt), { dateStyle: "medium" })}
        status={<TeamPill of="appRequest" state={status} size="md" />}
      />
      <SlipDivider />
      <SlipFieldStack>
        <SlipField label={t("space")} value={space.companyName} />
        <SlipField label={t("address")} value={addressOf(space.subdomain)} mono />
        <SlipField label={t("requestedBy")} value={requestedBy} />
      </SlipFieldStack>
      <SlipDivider />
      <SlipSection title={t("apps")}>
        {apps.map((slug) => {
          const isIn = space.apps.includes(slug);
          return (
            <LeaderRow
              key={slug}
              label={appName(slug)}
              value={money(getApp(slug)?.priceUsd ?? 0, "USD")}
              strike={isIn}
              detail={isIn ? t("alreadyIn") : undefined}
            />
          );
        })}
      </SlipSection>
      <Amounts space={space} request={request} />
      {!!message && (
        <>
          <SlipDivider />
          <SlipSection title={t("message")}>
            <T selectable>{message}</T>
          </SlipSection>
        </>
      )}
      {!!note && (
        <View style={styles.note}>
          <T variant="caption" color={colors.mutedForeground}>
            {t("noteLabel")}
          </T>
          <T variant="small" selectable>
            {note}
          </T>
        </View>
      )}
      {handledBy && <SlipNote>{t("handledBy", { name: handledBy, date: handledOn })}</SlipNote>}
    </Slip>
  );
}

/** The month's subscription: what it becomes while the request waits, what it is afterwards. */
function Amounts({ space, request }: Props) {
  const t = useTranslations("erp.admin.appRequest");
  const own = useTranslations("admin.space");
  const { format } = useMoneyFormat();
  const usd = (amount: number) => format(amount, "USD");
  const { solution, apps } = space;
  const isPending = request.status === "pending";
  const isFree = carteMvPresente(space);
  const current = quote({ solution, apps }).monthlyUsd;
  const full = isPending ? quote({ solution, apps: [...apps, ...request.apps] }).monthlyUsd : current;
  const due = isFree ? 0 : full;
  const difference = full - current;
  return (
    <>
      {isPending && <SlipDivider />}
      {isFree && full > 0 && (
        <LeaderRow label={own("mvOffer")} value={`\u2212${usd(full)}`} valueColor={colors.crimsonInk} strong />
      )}
      {isPending && <LeaderRow label={t("current")} value={usd(isFree ? 0 : current)} muted />}
      {isPending && !isFree && (
        <LeaderRow
          label={t("difference")}
          value={(difference < 0 ? "\u2212" : "+") + usd(Math.abs(difference))}
          muted
        />
      )}
      <SlipDivider solid />
      <SlipTotal
        label={t(isPending ? "after" : "currentTotal")}
        amount={due}
        amountCdf={cdfOf(due)}
        caption={own("estimate")}
      />
    </>
  );
}

const styles = StyleSheet.create({
  note: { gap: spacing.xs, padding: spacing.md, borderRadius: radius.lg, backgroundColor: colors.muted },
});
