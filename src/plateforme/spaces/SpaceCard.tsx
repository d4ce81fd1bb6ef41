import ArrowRight from "lucide-react-native/icons/arrow-right";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { isSolutionSlug } from "@/contract/catalogue";
import type { Space } from "@/contract/spaces";
import { useAppName } from "@/plateforme/useAppName";
import { addressOf, SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { useSpaceStatus } from "@/shell/spaces/useSpaceStatus";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { SpaceProgress } from "./SpaceProgress";

type SpaceCardProps = {
  space: Space;
  current: boolean;
  onShow: (subdomain: string) => void;
  onOpen: (subdomain: string) => void;
};

/** One of an account holder's spaces: how it stands, and the way into it. */
export const SpaceCard = memo(function SpaceCard({ space, current, onShow, onOpen }: SpaceCardProps) {
  const { subdomain, companyName, status, solution, apps, installing } = space;
  const t = useTranslations("erp.plateforme.spaces");
  const account = useTranslations("account");
  const solutions = useTranslations("catalog.solutions");
  const appName = useAppName();
  const standing = useSpaceStatus()(status);
  const made = dots(
    isSolutionSlug(solution) && solutions(`${solution}.name`),
    account("appsCount", { count: apps.length }),
  );
  return (
    <View style={styles.card}>
      <Pressable
        role="link"
        aria-label={say(companyName, addressOf(subdomain), standing.label, made, current && t("current"))}
        accessibilityHint={t("showHint")}
        onPress={() => onShow(subdomain)}
        style={({ pressed }) => [styles.top, pressed && styles.pressed]}
      >
        <View style={styles.head}>
          <Avatar name={companyName} size={44} square />
          <View style={styles.names}>
            <T variant="bodyStrong" numberOfLines={2}>
              {companyName}
            </T>
            <SpaceAddress subdomain={subdomain} />
          </View>
          <ChevronRight size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
        </View>
        <View style={styles.pills}>
          <StatusPill {...standing} size="sm" />
          {current && <StatusPill label={t("current")} tone="info" size="sm" dot={false} />}
        </View>
        <T variant="caption" color={colors.mutedForeground}>
          {made}
        </T>
      </Pressable>
      {status === "provisioning" && <SpaceProgress space={space} compact />}
      {(status === "failed" || status === "suspended") && (
        <T variant="caption" color={colors.inkSoft}>
          {account(`statusDetail.${status}`)}
        </T>
      )}
      {installing.length > 0 && (
        <T variant="caption" color={colors.primary}>
          {account("appRequests.installing", { apps: installing.map(appName).join(", ") })}
        </T>
      )}
      {status === "active" && !current && (
        <Button
          label={t("open")}
          icon={ArrowRight}
          variant="neutral"
          size="md"
          accessibilityHint={t("openHint", { name: companyName })}
          onPress={() => onOpen(subdomain)}
        />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  card: { ...surface, padding: spacing.lg, gap: spacing.md },
  top: { gap: spacing.sm, margin: -spacing.sm, padding: spacing.sm, borderRadius: radius.lg },
  pressed: { backgroundColor: colors.muted },
  head: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  names: { flex: 1, gap: 2 },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.xs },
});
