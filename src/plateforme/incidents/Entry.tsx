import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { IncidentEntry } from "@/contract/incidents";
import { StatusPill } from "@/ui/StatusPill";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { Thumb } from "./Thumb";

/** A message of a thread, or a change of its status. */
export const Entry = memo(function Entry({ entry }: { entry: IncidentEntry }) {
  const format = useFormatter();
  const time = format.dateTime(Date.parse(entry.createdAt), { dateStyle: "medium", timeStyle: "short" });
  return entry.kind === "status" ? <StatusChange entry={entry} time={time} /> : <Message entry={entry} time={time} />;
});

type EntryProps = { entry: IncidentEntry; time: string };

function StatusChange({ entry: { fromTeam, status, authorName: name }, time }: EntryProps) {
  const t = useTranslations("incidents");
  const isReopened = !fromTeam && status === "in_progress";
  const text = isReopened
    ? t("thread.reopened", { name })
    : t("thread.statusChanged", { name, status: t(`status.${status ?? "new"}`) });
  return (
    <View role="listitem" style={styles.change}>
      <View style={styles.rule} />
      <T variant="caption" color={colors.mutedForeground} style={styles.changeText}>
        {text} · {time}
      </T>
      <View style={styles.rule} />
    </View>
  );
}

function Message({ entry: { fromTeam, authorName, body, attachments }, time }: EntryProps) {
  const t = useTranslations("incidents.thread");
  const author = fromTeam ? authorName : t("you");
  return (
    <View role="listitem" aria-label={`${author}, ${time}. ${body}`} style={[styles.bubble, fromTeam && styles.team]}>
      <View style={styles.head}>
        <T variant="smallStrong">{author}</T>
        {fromTeam && <StatusPill label={t("team")} tone="info" size="sm" dot={false} />}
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
  bubble: { ...surface, gap: spacing.sm, padding: spacing.md, marginLeft: spacing.xl },
  team: {
    marginLeft: 0,
    marginRight: spacing.xl,
    borderColor: colors.primaryPale,
    backgroundColor: colors.tile,
  },
  head: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
  time: { marginLeft: "auto" },
  files: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
});
