import ChevronRight from "lucide-react-native/icons/chevron-right";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import { memo, type ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { IncidentRecord } from "@/contract/incidents";
import { openScreen } from "@/erp/framework/open";
import { useStatus } from "@/erp/framework/record/useStatus";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { INCIDENT_TONES } from "@/shell/spaces/tones";
import type { Icon } from "@/ui/icon";
import { StatusPill } from "@/ui/StatusPill";
import { asOne, dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { useElapsed } from "@/ui/useElapsed";
import type { QueuedReport } from "./queuedReports";

type IncidentRowProps = {
  incident: IncidentRecord;
  showSpace?: boolean;
  onOpen?: (id: string) => void;
};

const open = (id: string) => openScreen(`/incidents/${id}`);

export const IncidentRow = memo(function IncidentRow({ incident, showSpace = true, onOpen = open }: IncidentRowProps) {
  const { id, reference, title, status, unread, lastMessageAt, space } = incident;
  const t = useTranslations("incidents");
  const standing = useStatus("incidents.status", INCIDENT_TONES)(status);
  const elapsed = useElapsed();
  const line = dots(reference, showSpace && addressOf(space.subdomain));
  const time = t("mine.updated", { when: elapsed(lastMessageAt) });
  return (
    <Pressable
      role="link"
      aria-label={say(title, line, standing.label, unread && t("mine.newReply"), time)}
      onPress={() => onOpen(id)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Row
        icon={LifeBuoy}
        ink={status === "waiting_customer" ? colors.crimson : colors.primary}
        line={line}
        title={title}
        isStrong={unread}
      >
        <View style={styles.pills}>
          <StatusPill {...standing} size="sm" />
          {unread && <StatusPill label={t("mine.newReply")} tone="info" size="sm" dot={false} />}
        </View>
        <T variant="caption" color={colors.mutedForeground}>
          {time}
        </T>
      </Row>
      <ChevronRight size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
    </Pressable>
  );
});

/** A report that the list doesn't hold yet. */
export const QueuedIncidentRow = memo(function QueuedIncidentRow(report: Omit<QueuedReport, "id">) {
  const { title, subdomain, phase } = report;
  const queued = useTranslations("app.form.unread")(phase);
  return (
    <View {...asOne(say(title, subdomain, queued))} style={styles.row}>
      <Row icon={CloudUpload} ink={colors.inkSoft} line={subdomain && addressOf(subdomain)} title={title}>
        <StatusPill label={queued} size="sm" />
      </Row>
    </View>
  );
});

type RowProps = { icon: Icon; ink: string; line?: string; title: string; isStrong?: boolean; children: ReactNode };

function Row({ icon: Icon, ink, line, title, isStrong, children }: RowProps) {
  return (
    <>
      <View style={styles.icon} aria-hidden>
        <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={ink} />
      </View>
      <View style={styles.texts}>
        {line && (
          <T variant="monoSmall" color={colors.mutedForeground} numberOfLines={1}>
            {line}
          </T>
        )}
        <T variant={isStrong ? "smallStrong" : "label"} numberOfLines={2}>
          {title}
        </T>
        {children}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 72,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
  pressed: { backgroundColor: colors.muted },
  icon: {
    width: 36,
    height: 36,
    alignSelf: "flex-start",
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  texts: { flex: 1, minWidth: 0, gap: 4 },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.xs },
});
