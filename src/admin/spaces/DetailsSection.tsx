import Calendar from "lucide-react-native/icons/calendar";
import CreditCard from "lucide-react-native/icons/credit-card";
import Languages from "lucide-react-native/icons/languages";
import Mail from "lucide-react-native/icons/mail";
import MapPin from "lucide-react-native/icons/map-pin";
import Scale from "lucide-react-native/icons/scale";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { carteMvPresente, numeroCarteMvAffichable } from "@/contract/card";
import { provenanceLegale } from "@/contract/spaceRequest";
import { openOutside } from "@/erp/framework/openOutside";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { colors } from "@/ui/theme";
import { TileRow } from "../TileRow";
import { useMediumDate } from "../useMediumDate";

const LEGAL = {
  aucune: "legalManual",
  mv_confirmee: "legalFromMv",
  mv_corrigee: "legalFromMvModified",
  declaree: "legalDeclared",
} as const;
const CARD_TONES = { verifiee: "success", non_verifiee: "neutral", a_renouveler: "attention" } as const;

/** The owner, and what the space is registered with. */
export function DetailsSection({ space }: { space: AdminSpace }) {
  const t = useTranslations("erp.admin.space");
  const admin = useTranslations("admin.space");
  const dateOf = useMediumDate();
  const { owner, subdomain, city, locale, currency, createdAt, provisionedAt, suspendedAt, legal } = space;
  const opened = provisionedAt
    ? t("openedOn", { date: dateOf(provisionedAt) })
    : t("requestedOn", { date: dateOf(createdAt) });
  const then = suspendedAt
    ? t("suspendedOn", { date: dateOf(suspendedAt) })
    : provisionedAt
      ? t("createdOn", { date: dateOf(createdAt) })
      : undefined;
  return (
    <Section title={t("details")}>
      <ListGroup>
        <ListRow
          icon={Mail}
          title={owner.name}
          subtitle={admin("owner")}
          meta={owner.email}
          accessibilityRole="link"
          onPress={() => openOutside("mailto", owner.email, addressOf(subdomain))}
        />
        <ListRow icon={MapPin} title={city} subtitle={t("cityLabel")} />
        <ListRow
          icon={Languages}
          title={dots(admin(`languages.${locale}`), admin(`currencies.${currency}`))}
          titleLines={2}
          subtitle={t("localeLabel")}
        />
        <ListRow icon={Calendar} title={opened} subtitle={then} />
        <ListRow icon={Scale} title={admin(LEGAL[provenanceLegale(legal)])} titleLines={3} subtitle={legal?.rccm} />
        <CardRow space={space} />
      </ListGroup>
    </Section>
  );
}

function CardRow({ space }: { space: AdminSpace }) {
  const t = useTranslations("admin.space");
  const dateOf = useMediumDate();
  const { mvCard, mvCardAt, mvCardStatus, mvCardVerifiedAt, mvCardSource, mvCardLevel, mvCardShared } = space;
  const isOnFile = carteMvPresente(space);
  const number = numeroCarteMvAffichable(space);
  const level = mvCardSource === "abonnement" ? "abonnement" : mvCardLevel;
  const title = mvCard ?? number ?? t(isOnFile ? "mvCardAccount" : "mvCardNone");
  const detail = dots(
    t("mvCard"),
    mvCardAt && t(number ? "mvCardSince" : "mvCardAccountSince", { date: dateOf(mvCardAt) }),
    mvCardStatus &&
      (mvCardVerifiedAt ? t("mvCardVerifiedOn", { date: dateOf(mvCardVerifiedAt) }) : t("mvCardNeverVerified")),
    mvCardStatus === "verifiee" && level && t(`mvCardLevel.${level}`),
    mvCardShared > 0 && t("mvCardShared", { count: mvCardShared }),
  );
  const standing = mvCardStatus && t(`mvCardStatus.${mvCardStatus}`);
  return (
    <TileRow
      icon={CreditCard}
      ink={isOnFile ? colors.inkSoft : colors.crimson}
      title={title}
      detail={detail}
      label={say(title, detail, standing)}
    >
      {standing && <StatusPill label={standing} tone={CARD_TONES[mvCardStatus]} size="sm" dot={false} />}
    </TileRow>
  );
}
