import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { IncidentEntry } from "@/contract/incidents";
import { useGroupTexts } from "@/erp/framework/texts";
import { Avatar } from "@/ui/Avatar";
import { StatusPill } from "@/ui/StatusPill";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { Thumb } from "./Thumb";

type EntryProps = {
  entry: IncidentEntry;
  forTeam?: boolean; // read by the platform's team, not by the customer
};
type PartProps = EntryProps & { time: string };

/** A message of a thread, or a change of its status. */
export const Entry = memo(function Entry({ entry, forTeam }: EntryProps) {
  const format = useFormatter();
  const time = format.dateTime(Date.parse(entry.createdAt), { dateStyle: "medium", timeStyle: "short" });
  const Part = entry.kind === "status" ? StatusChange : Message;
  return <Part entry={entry} time={time} forTeam={forTeam} />;
});

function StatusChange({ entry: { fromTeam, status, authorName: name }, time, forTeam }: PartProps) {
  const t = useTranslations("incidents");
  const set = useGroupTexts(forTeam ? "incidents.teamStatus" : "incidents.status")(status ?? "new");
  if (!set) return null;
  const isReopened = !fromTeam && status === "in_progress";
  const text = isReopened ? t("thread.reopened", { name }) : t("thread.statusChanged", { name, status: set });
  const Icon = isReopened ? RotateCcw : ArrowLeftRight;
  return (
    <View role="listitem" accessible aria-label={`${text}, ${time}`} style={styles.change}>
      <View style={styles.rule} />
      {forTeam && <Icon size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />}
      <T variant="caption" color={colors.mutedForeground} style={styles.changeText}>
        {text} · {time}
      </T>
      <View style={styles.rule} />
    </View>
  );
}

function Message({ entry: { fromTeam, authorName, body, attachments }, time, forTeam }: PartProps) {
  const t = useTranslations("incidents.thread");
  const author = fromTeam || forTeam ? authorName : t("you");
  const isOwn = fromTeam === !!forTeam;
  return (
    <View
      role="listitem"
      aria-label={`${author}, ${time}. ${body}`}
      style={[styles.bubble, isOwn ? styles.own : styles.theirs, fromTeam && styles.team]}
    >
      <View style={styles.head}>
        {forTeam && <Avatar name={authorName} size={32} />}
        <T variant="smallStrong">{author}</T>
        {fromTeam && <StatusPill label={t("team")} tone="info" size="sm" dot={false} style={styles.pill} />}
        <T variant="monoSmall" color={colors.mutedForeground} style={styles.time}>
          {time}
        </T>
      </View>
      {body !== "" && <T selectable>{body}</T>}
      {attachments.length > 0 && (
        <View style={styles.files}>
          {attachments.map((file) => (
            <Thumb key={file.id} file={file} />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  change: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  rule: { flex: 1, minWidth: spacing.md, height: StyleSheet.hairlineWidth, backgroundColor: colors.input },
  changeText: { maxWidth: "80%", textAlign: "center" },
  bubble: { ...surface, gap: spacing.sm, padding: spacing.md },
  own: { marginLeft: spacing.xl },
  theirs: { marginRight: spacing.xl },
  team: { borderColor: colors.primaryPale, backgroundColor: colors.tile },
  head: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
  pill: { alignSelf: "center", backgroundColor: colors.card },
  time: { marginLeft: "auto" },
  files: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
});
