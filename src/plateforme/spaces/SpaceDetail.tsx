import { router, useLocalSearchParams } from "expo-router";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import Building2 from "lucide-react-native/icons/building-2";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { carteMvPresente } from "@/contract/card";
import type { Space } from "@/contract/spaces";
import { useCurrentSpace } from "@/core/auth";
import { openScreen } from "@/erp/framework/open";
import { usePullRefresh, useRefetchOnFocus } from "@/offline/reads";
import { MvCardSection } from "@/plateforme/card/MvCardSection";
import { PLATFORM_KEYS, useOwnerSpace } from "@/plateforme/reads";
import { SpaceActivityLine } from "@/shell/spaces/SpaceActivityLine";
import { SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { useSpaceStatus } from "@/shell/spaces/useSpaceStatus";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Screen } from "@/ui/Screen";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { AppsSection } from "./AppsSection";
import { IncidentsSection } from "./IncidentsSection";
import { MissingSpace } from "./MissingSpace";
import { SessionsSection } from "./SessionsSection";
import { SpaceProgress } from "./SpaceProgress";
import { SubscriptionSection } from "./SubscriptionSection";
import { useOpenSpace } from "./useOpenSpace";

/** An account holder's page of one space. */
export function SpaceDetail() {
  const { subdomain: address = "", carte } = useLocalSearchParams<{ subdomain: string; carte?: string }>();
  const [isCardAsked] = useState(carte === "ressaisir"); // the card's own section takes the wish out of the address
  const t = useTranslations("erp.plateforme");
  const { query, space } = useOwnerSpace(address);
  const subdomain = space?.subdomain ?? address;
  const { space: current } = useCurrentSpace();
  const open = useOpenSpace();
  useRefetchOnFocus(
    PLATFORM_KEYS.spaces,
    PLATFORM_KEYS.appRequests,
    PLATFORM_KEYS.incidents,
    PLATFORM_KEYS.sessions(subdomain),
  );
  const pull = usePullRefresh(query.refetch);
  if (!space) {
    const back = () => router.dismissTo("/plateforme/espaces");
    return (
      <MissingSpace
        query={query}
        title={t("space.missingTitle")}
        empty={{
          icon: Building2,
          title: t("space.missing"),
          body: t("space.missingBody"),
          action: { label: t("spaces.title"), onPress: back },
        }}
      />
    );
  }
  const { companyName, status } = space;
  const isCurrent = subdomain === current?.subdomain;
  const isCardDue = isCardAsked || !carteMvPresente(space) || !!space.mvCardAction;
  const card = <MvCardSection key="card" space={space} ressaisir={carte === "ressaisir"} />;
  return (
    <Screen
      back
      eyebrow={t("space.eyebrow")}
      title={companyName}
      headerAccessory={<Standing space={space} isCurrent={isCurrent} />}
      footer={
        status === "active" && (
          <Button
            label={t(isCurrent ? "space.goHome" : "space.open")}
            icon={ArrowRight}
            accessibilityHint={t("spaces.openHint", { name: companyName })}
            onPress={() => open(subdomain)}
          />
        )
      }
      {...pull}
    >
      {status === "provisioning" && <Preparation space={space} />}
      {(status === "failed" || status === "suspended") && <Halted id={space.id} status={status} />}
      {isCardDue && card}
      <AppsSection space={space} />
      {status === "active" && <SessionsSection subdomain={subdomain} />}
      {status !== "provisioning" && <IncidentsSection space={space} />}
      {!isCardDue && card}
      <SubscriptionSection space={space} />
    </Screen>
  );
}

function Standing({ space: { subdomain, solution, status }, isCurrent }: { space: Space; isCurrent: boolean }) {
  const statusOf = useSpaceStatus();
  const t = useTranslations("erp.plateforme.spaces");
  return (
    <View style={styles.standing}>
      <SpaceAddress subdomain={subdomain} size="md" />
      <SpaceActivityLine solution={solution} />
      <View style={styles.pills}>
        <StatusPill {...statusOf(status)} />
        {isCurrent && <StatusPill label={t("current")} tone="info" dot={false} />}
      </View>
    </View>
  );
}

function Preparation({ space }: { space: Space }) {
  const t = useTranslations("account.progress");
  return (
    <Card>
      <T variant="heading" role="heading" aria-level={2}>
        {t("title")}
      </T>
      <SpaceProgress space={space} />
    </Card>
  );
}

function Halted({ id, status }: { id: string; status: "failed" | "suspended" }) {
  const detail = useTranslations("account.statusDetail");
  const t = useTranslations("erp.plateforme.space");
  return (
    <Card>
      <View style={styles.notice}>
        <TriangleAlert size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.crimson} aria-hidden />
        <T variant="small" style={styles.text}>
          {detail(status)}
        </T>
      </View>
      <Button
        label={t("report")}
        icon={LifeBuoy}
        variant="outline"
        size="md"
        onPress={() => openScreen({ pathname: "/incidents/nouveau", params: { espace: id } })}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  standing: { gap: spacing.sm, paddingTop: spacing.xs },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.xs },
  notice: { flexDirection: "row", gap: spacing.md },
  text: { flex: 1 },
});
