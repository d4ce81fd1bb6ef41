import NotebookPen from "lucide-react-native/icons/notebook-pen";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useDates } from "@/core/dates";
import { Avatar } from "@/ui/Avatar";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { WaitingNote } from "./ChatterSection";
import type { ChatterPlace, ShownMessage } from "./data";
import { FileRow } from "./FileRow";

type MessageItemProps = {
  place: ChatterPlace;
  message: ShownMessage;
  isWhole?: boolean; // all of the text, to select and copy
};

const NONE = "—";

export function MessageItem({ place, message, isWhole }: MessageItemProps) {
  const t = useTranslations("app.form.chatter");
  const unread = useTranslations("app.form.unread");
  const dates = useDates();
  const { author, kind, body, tracking, attachments, phase } = message;
  const name = author?.name ?? t("system");
  const isNote = kind === "note";
  const when = phase ? unread(phase) : dates.moment(message.date);
  return (
    <View style={[styles.message, isNote && styles.note]}>
      <View {...asOne(say(name, isNote && t("note"), when))} style={styles.head}>
        <Avatar name={name} size={32} />
        <View style={styles.texts}>
          <View style={styles.author}>
            {isNote && (
              <NotebookPen size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
            )}
            <T variant="smallStrong" numberOfLines={1} style={styles.name}>
              {name}
            </T>
          </View>
          {phase ? ( // in the date's line: with one of its own it would move what lies below as it goes
            <WaitingNote phase={phase} />
          ) : (
            <T variant="caption" color={colors.mutedForeground}>
              {when}
            </T>
          )}
        </View>
      </View>
      {body !== "" && (
        <T variant="small" numberOfLines={isWhole ? undefined : 4} selectable={isWhole}>
          {body}
        </T>
      )}
      {tracking.map(({ field, from, to }) => (
        <T key={`${field} ${to}`} variant="caption" color={colors.inkSoft} selectable={isWhole}>
          {t("changed", { field, from: from ?? NONE, to: to ?? NONE })}
        </T>
      ))}
      {attachments.length > 0 && (
        <View style={styles.files}>
          {attachments.map((file) => (
            <FileRow key={file.id} place={place} file={file} />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  message: { gap: spacing.xs, paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  note: { backgroundColor: colors.background },
  head: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  texts: { flex: 1 },
  author: { flexDirection: "row", alignItems: "center", gap: spacing.xs },
  name: { flexShrink: 1 },
  files: { marginHorizontal: -spacing.lg }, // rows have that padding themselves
});
