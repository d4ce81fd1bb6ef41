import ChevronRight from "lucide-react-native/icons/chevron-right";
import MapPin from "lucide-react-native/icons/map-pin";
import Users from "lucide-react-native/icons/users";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AgendaEvent } from "@/contract/agenda";
import { timeOf } from "@/core/dates";
import { openRecord } from "@/erp/framework";
import type { Icon } from "@/ui/icon";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { ANSWER_TONES } from "./data";

export const EventRow = memo(function EventRow({ space, event }: { space: string; event: AgendaEvent }) {
  const t = useTranslations("erp.agenda");
  const { id, name, start, stop, allDay, location, attendeeCount, myAnswer } = event;
  const times = { start: timeOf(start), end: timeOf(stop) };
  const people = t("attendees", { count: attendeeCount });
  const answer = myAnswer && myAnswer !== "accepted" ? t(`answers.${myAnswer}`) : "";
  return (
    <Pressable
      role="button"
      aria-label={say(allDay ? t("allDay") : t("from", times), name, location, people, answer)}
      onPress={() => openRecord(space, "event", id)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.times}>
        {allDay ? (
          <T variant="captionStrong" color={colors.primary}>
            {t("allDayShort")}
          </T>
        ) : (
          <>
            <T variant="num">{times.start}</T>
            <T variant="caption" color={colors.mutedForeground}>
              {times.end}
            </T>
          </>
        )}
      </View>
      <View style={styles.texts}>
        <T variant="smallStrong" numberOfLines={2}>
          {name}
        </T>
        {!!location && <Detail icon={MapPin} text={location} />}
        <View style={styles.people}>
          <Detail icon={Users} text={people} />
          {myAnswer && answer && <StatusPill size="sm" label={answer} tone={ANSWER_TONES[myAnswer]} />}
        </View>
      </View>
      <ChevronRight size={iconSize.md - 2} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
    </Pressable>
  );
});

const Detail = ({ icon: Icon, text }: { icon: Icon; text: string }) => (
  <View style={styles.detail}>
    <Icon size={14} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
    <T variant="caption" color={colors.mutedForeground} numberOfLines={1} style={styles.text}>
      {text}
    </T>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: spacing.md, padding: spacing.lg },
  pressed: { backgroundColor: colors.muted },
  times: { width: 56 },
  texts: { flex: 1, gap: 4 },
  people: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
  detail: { flexDirection: "row", alignItems: "center", gap: 4 },
  text: { flexShrink: 1 },
});
