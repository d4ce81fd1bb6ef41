import ChevronRight from "lucide-react-native/icons/chevron-right";
import Hash from "lucide-react-native/icons/hash";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { DiscussionChannel } from "@/contract/discussions";
import { addDays, dayOf, timeOf, useDates } from "@/core/dates";
import { Avatar } from "@/ui/Avatar";
import { CountBadge } from "@/ui/CountBadge";
import { say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { useToday } from "@/ui/useToday";

type ChannelRowProps = { channel: DiscussionChannel; onOpen(id: number): void };

const PICTURE = 44; // points
/** Where the texts of a row begin. */
export const CHANNEL_INSET = spacing.lg + PICTURE + spacing.md;

export const ChannelRow = memo(function ChannelRow({ channel, onOpen }: ChannelRowProps) {
  const t = useTranslations("erp.discussions");
  const shortWhen = useShortWhen();
  const said = useLastSaid()(channel);
  const { id, kind, name, unread, lastMessage, lastActivityAt } = channel;
  const when = shortWhen(lastMessage?.date ?? lastActivityAt);
  return (
    <Pressable
      role="button"
      aria-label={say(name, unread > 0 && t("unread", { count: unread }), said, when)}
      onPress={() => onOpen(id)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      {kind === "chat" ? (
        <Avatar name={name} size={PICTURE} />
      ) : (
        <View style={styles.tile} aria-hidden>
          <Hash size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} />
        </View>
      )}
      <View style={styles.texts}>
        <View style={styles.line}>
          <T variant={unread ? "bodyStrong" : "bodyMedium"} numberOfLines={1} style={styles.grows}>
            {name}
          </T>
          <T variant="numSmall" color={unread ? colors.primary : colors.mutedForeground}>
            {when}
          </T>
        </View>
        <View style={styles.line}>
          <T
            variant="small"
            color={unread ? colors.foreground : colors.mutedForeground}
            numberOfLines={2}
            style={styles.grows}
          >
            {said}
          </T>
          <CountBadge count={unread} tone="info" />
        </View>
      </View>
      {!unread && (
        <ChevronRight size={iconSize.md - 2} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
      )}
    </Pressable>
  );
});

/** The last message with its author, else what the channel is for. */
export function useLastSaid() {
  const t = useTranslations("erp.discussions");
  return ({ kind, description, lastMessage }: Pick<DiscussionChannel, "kind" | "description" | "lastMessage">) => {
    const text = lastMessage?.preview || (lastMessage?.hasAttachments ? t("photo") : "");
    if (!lastMessage || !text) return description ?? t("noMessage");
    const { mine, authorName } = lastMessage;
    const who = mine ? t("you") : kind === "chat" ? "" : authorName?.split(" ")[0];
    return who ? t("byLine", { who, text }) : text;
  };
}

/** Today's time, "Hier", else the day. */
export function useShortWhen() {
  const t = useTranslations("erp.discussions");
  const dates = useDates();
  const today = useToday();
  return (instant: string): string => {
    const day = dayOf(instant);
    if (day === today) return timeOf(instant);
    return day === addDays(today, -1) ? t("yesterday") : dates.dayMonth(day);
  };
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
  pressed: { backgroundColor: colors.background },
  tile: {
    width: PICTURE,
    height: PICTURE,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.tile,
  },
  texts: { flex: 1, minWidth: 0, gap: spacing.xxs },
  line: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  grows: { flex: 1, minWidth: 0 },
});
