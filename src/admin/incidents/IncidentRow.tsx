import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleDotDashed from "lucide-react-native/icons/circle-dot-dashed";
import Clock from "lucide-react-native/icons/clock";
import Hourglass from "lucide-react-native/icons/hourglass";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminIncident } from "@/contract/admin";
import { openScreen } from "@/erp/framework/open";
import { addressOf, SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { useElapsed } from "@/ui/useElapsed";
import { TeamPill } from "../statuses";

const ICONS = { new: CircleDotDashed, in_progress: Clock, waiting_customer: Hourglass, resolved: CircleCheck };

export const IncidentRow = memo(function IncidentRow({ incident }: { incident: AdminIncident }) {
  const { id, reference, title, space, impact, status, unread, lastMessageAt, handledBy } = incident;
  const t = useTranslations("incidents");
  const when = useElapsed()(lastMessageAt);
  const Icon = ICONS[status];
  const ink = unread ? colors.crimson : status === "resolved" ? colors.success : colors.primary;
  const follower = handledBy && t("admin.handledBy", { name: handledBy });
  const states = [t(`impacts.${impact}`), t(`teamStatus.${status}`), unread && t("admin.awaiting")];
  return (
    <Pressable
      role="button"
      aria-label={say(title, reference, addressOf(space.subdomain), ...states, follower, when)}
      onPress={() => openScreen(`/admin/incidents/${id}`)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.icon} aria-hidden>
        <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={ink} />
      </View>
      <View style={styles.texts}>
        <T variant="smallStrong" numberOfLines={2}>
          {title}
        </T>
        <T variant="caption" color={unread ? colors.crimsonInk : colors.mutedForeground}>
          {dots(reference, when)}
        </T>
        <SpaceAddress subdomain={space.subdomain} />
        <View style={styles.pills}>
          <TeamPill of="impact" state={impact} />
          <TeamPill of="incident" state={status} />
          {follower && (
            <T variant="caption" color={colors.mutedForeground}>
              {follower}
            </T>
          )}
        </View>
      </View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: spacing.md, paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  pressed: { backgroundColor: colors.muted },
  icon: {
    width: 36,
    height: 36,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  texts: { flex: 1, minWidth: 0, gap: spacing.xs },
  pills: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.xs },
});
