import AtSign from "lucide-react-native/icons/at-sign";
import Bell from "lucide-react-native/icons/bell";
import CircleCheck from "lucide-react-native/icons/circle-check";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import ScanBarcode from "lucide-react-native/icons/scan-barcode";
import Store from "lucide-react-native/icons/store";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { cdfOf, getSolution } from "@/contract/catalogue";
import type { SpaceSummary } from "@/contract/mobile";
import { useDates } from "@/core/dates";
import { APP_ICONS } from "@/shell/domains/apps";
import { addressOf, SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { SOLUTION_ICONS } from "@/shell/spaces/solutions";
import { SPACE_TONES } from "@/shell/spaces/tones";
import { Avatar } from "@/ui/Avatar";
import { OfflineBannerView } from "@/ui/OfflineBannerView";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipField } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useEntryPrice } from "../useEntryPrice";
import { ArtRow, Branch, IconTile, Panel } from "./pieces";
import { useArtWidth } from "./useArtWidth";

const SAMPLES = [
  ["restaurant", "chez-maman-aline"],
  ["pharmacie", "pharmacie-espoir"],
] as const;
const SHOWN = 2;
const PILL_BESIDE = 330; // points of width

/** The account, and its spaces under it. */
export function SpacesArt({ name, spaces }: { name: string; spaces: SpaceSummary[] }) {
  const t = useTranslations("app.onboarding.entrepreneur.what");
  const solutions = useTranslations("catalog.solutions");
  const hidden = spaces.length - SHOWN;
  return (
    <Panel>
      <View style={styles.root}>
        <Avatar name={name} size={44} />
        <View style={styles.texts}>
          <T variant="smallStrong" numberOfLines={1}>
            {name}
          </T>
          <T variant="caption" color={colors.mutedForeground}>
            {t("account")}
          </T>
        </View>
      </View>
      {spaces.slice(0, SHOWN).map((space) => (
        <OwnSpace key={space.id} space={space} />
      ))}
      {hidden > 0 && (
        <T variant="caption" color={colors.mutedForeground} style={styles.more}>
          {t("more", { count: hidden })}
        </T>
      )}
      {!spaces.length &&
        SAMPLES.map(([slug, subdomain]) => (
          <Branch key={slug}>
            <ArtRow
              icon={SOLUTION_ICONS[slug]}
              title={solutions(`${slug}.name`)}
              detail={<SpaceAddress subdomain={subdomain} />}
            />
          </Branch>
        ))}
      {!spaces.length && <StatusPill label={t("example")} size="sm" dot={false} style={styles.example} />}
    </Panel>
  );
}

function OwnSpace({ space: { companyName, subdomain, status } }: { space: SpaceSummary }) {
  const label = useTranslations("app.ui.shell.status")(status);
  const isBeside = useArtWidth() >= PILL_BESIDE;
  const pill = { label, tone: SPACE_TONES[status] };
  return (
    <Branch>
      <ArtRow
        avatar={companyName}
        title={companyName}
        detail={
          <View style={styles.stacked}>
            <SpaceAddress subdomain={subdomain} />
            {!isBeside && <StatusPill {...pill} size="sm" />}
          </View>
        }
        pill={isBeside ? label : undefined}
        pillTone={pill.tone}
      />
    </Branch>
  );
}

/** From the choice of a trade to the open space. */
export function StepsArt() {
  const t = useTranslations("app.onboarding.entrepreneur.how");
  const catalog = useTranslations("catalog");
  const apps = getSolution("restaurant")!.apps.slice(0, 3);
  const steps = [
    { icon: Store, label: t("activity"), value: catalog("solutions.restaurant.name") },
    { icon: LayoutGrid, label: t("apps"), value: `${apps.map((slug) => catalog(`apps.${slug}.name`)).join(", ")}…` },
    { icon: AtSign, label: t("address"), value: t("addressValue"), isAddress: true },
    { icon: CircleCheck, label: t("ready"), value: t("readyValue"), tone: "success" as const },
  ];
  return (
    <Panel>
      <View style={styles.stacked}>
        {steps.map(({ icon, label, value, isAddress, tone }, index) => (
          <View key={label} style={styles.step}>
            <View style={styles.rail}>
              <IconTile icon={icon} tone={tone} />
              {index < steps.length - 1 && <View style={styles.line} />}
            </View>
            <View style={styles.texts}>
              <T variant="overline" color={colors.mutedForeground}>{`${index + 1} · ${label}`}</T>
              <T
                variant={isAddress ? "mono" : "smallStrong"}
                color={isAddress ? colors.primary : undefined}
                numberOfLines={2}
              >
                {value}
              </T>
            </View>
          </View>
        ))}
      </View>
    </Panel>
  );
}

/** What the cheapest space costs. */
export function PriceArt() {
  const t = useTranslations("app.onboarding.entrepreneur.price");
  const catalog = useTranslations("catalog");
  const { format } = useMoneyFormat();
  const { best, rate } = useEntryPrice();
  if (!best) return null;
  const { solution, quote } = best;
  const usd = (amount: number) => format(amount, "USD");
  return (
    <Slip style={styles.wide}>
      <SlipHeader kind={t("kind")} issuer={catalog(`solutions.${solution}.name`)} />
      <SlipDivider />
      <SlipSection>
        {quote.solutionLine && <LeaderRow label={t("module")} value={usd(quote.solutionLine.priceUsd)} strong />}
        {quote.lines.map(({ slug, priceUsd, free }) => (
          <LeaderRow
            key={slug}
            label={catalog(`apps.${slug}.name`)}
            value={usd(priceUsd)}
            strike={free}
            detail={free ? t("free") : undefined}
          />
        ))}
        <LeaderRow label={t("users", { count: String(quote.users) })} value={t("included")} muted />
      </SlipSection>
      <SlipDivider solid />
      <SlipTotal
        label={t("total")}
        amount={quote.monthlyUsd}
        amountCdf={cdfOf(quote.monthlyUsd, rate)}
        caption={t("caption")}
      />
    </Slip>
  );
}

/** Two writes that wait for the network. */
export const WaitingBanner = () => (
  <OfflineBannerView online={false} pending={2} failed={0} sending={false} style={styles.wide} />
);

export function PhoneArt() {
  const t = useTranslations("app.onboarding.entrepreneur.phone");
  return (
    <View style={styles.pair}>
      <WaitingBanner />
      <Panel ruled>
        <ArtRow icon={ScanBarcode} title={t("scan")} detail={t("scanHint")} />
        <ArtRow icon={Bell} title={t("notify")} detail={t("notifyHint")} />
      </Panel>
    </View>
  );
}

/** A slip that nobody has filled in yet. */
export function BlankSlipArt() {
  const t = useTranslations("app.onboarding.entrepreneur");
  const slip = useTranslations("common.slip");
  const dates = useDates();
  return (
    <Slip style={styles.wide}>
      <SlipHeader kind={t("start.kind")} date={dates.short(Date.now())} />
      <SlipDivider />
      <SlipField label={slip("address")} value={addressOf(slip("addressPlaceholder"))} mono />
      <SlipDivider />
      <SlipSection>
        <LeaderRow label={t("how.activity")} value={t("start.toChoose")} muted />
        <LeaderRow label={t("how.apps")} value={t("start.toChoose")} muted />
      </SlipSection>
    </Slip>
  );
}

const ICONS = 5;

export function SpaceArt({ space: { companyName, subdomain, status, apps = [] } }: { space: SpaceSummary }) {
  const t = useTranslations("app.onboarding.entrepreneur.ready");
  const label = useTranslations("app.ui.shell.status")(status);
  return (
    <Panel>
      <View style={styles.root}>
        <Avatar name={companyName} size={56} square />
        <View style={styles.texts}>
          <T variant="heading" numberOfLines={2}>
            {companyName}
          </T>
          <SpaceAddress subdomain={subdomain} />
        </View>
      </View>
      <View style={styles.line2}>
        <StatusPill label={label} tone={SPACE_TONES[status]} size="sm" />
        <T variant="caption" color={colors.mutedForeground}>
          {t("apps", { count: apps.length })}
        </T>
      </View>
      {apps.length > 0 && (
        <View style={styles.line2}>
          {apps.slice(0, ICONS).map((slug) => (
            <IconTile key={slug} icon={APP_ICONS[slug] ?? LayoutGrid} size={36} />
          ))}
        </View>
      )}
    </Panel>
  );
}

const styles = StyleSheet.create({
  wide: { width: "100%" },
  pair: { width: "100%", gap: spacing.md },
  root: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  more: { paddingLeft: 32 },
  example: { marginLeft: 49 },
  stacked: { gap: 4 },
  step: { flexDirection: "row", gap: spacing.md },
  rail: { alignItems: "center", gap: 4 },
  line: { width: 2, flex: 1, minHeight: 12, borderRadius: 1, backgroundColor: colors.border },
  line2: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
});
