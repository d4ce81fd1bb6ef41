import CreditCard from "lucide-react-native/icons/credit-card";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminSpaceRow } from "@/contract/admin";
import { carteMvPresente } from "@/contract/card";
import { openScreen } from "@/erp/framework/open";
import { SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { Avatar } from "@/ui/Avatar";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { TeamPill } from "../statuses";
import { useCatalogNames } from "../useCatalogNames";

export const SpaceRow = memo(function SpaceRow({ space }: { space: AdminSpaceRow }) {
  const t = useTranslations("admin");
  const { solutionName } = useCatalogNames();
  const { id, companyName, subdomain, status, solution, owner, pendingRequests, openIncidents, activeRuns } = space;
  const hasCard = carteMvPresente(space);
  const activity = solutionName(solution);
  const waiting = [
    pendingRequests > 0 && t("spaces.pendingRequests", { count: pendingRequests }),
    openIncidents > 0 && t("spaces.openIncidents", { count: openIncidents }),
  ];
  const news = [...waiting, activeRuns > 0 && t("spaces.activeRuns")];
  const offer = hasCard && t("space.mvOffer");
  return (
    <Pressable
      role="button"
      aria-label={say(companyName, subdomain, t(`status.${status}`), activity, owner.name, offer, ...news)}
      onPress={() => openScreen(`/admin/espaces/${id}`)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Avatar name={companyName} square />
      <View style={styles.texts}>
        <View style={styles.line}>
          <T variant="smallStrong" numberOfLines={2} style={styles.name}>
            {companyName}
          </T>
          <TeamPill of="space" state={status} />
        </View>
        <SpaceAddress subdomain={subdomain} />
        <View style={styles.line}>
          <T variant="caption" color={colors.mutedForeground} numberOfLines={2} style={styles.name}>
            {dots(activity, owner.name)}
          </T>
          {hasCard && <StatusPill label={t("space.mvCardPill")} icon={CreditCard} size="sm" />}
        </View>
        {news.some(Boolean) && (
          <T variant="captionStrong" color={waiting.some(Boolean) ? colors.crimsonInk : colors.primary}>
            {dots(...news)}
          </T>
        )}
      </View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: spacing.md, paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  pressed: { backgroundColor: colors.muted },
  texts: { flex: 1, minWidth: 0, gap: spacing.xs },
  line: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  name: { flex: 1 },
});
