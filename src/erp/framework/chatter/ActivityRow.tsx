import Check from "lucide-react-native/icons/check";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { Phase } from "@/erp/framework/writes/useWaiting";
import { Button } from "@/ui/Button";
import type { Icon } from "@/ui/icon";
import { useIsStacked } from "@/ui/ListRow";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { useLeavingRow } from "@/ui/useLeavingRow";
import { WaitingNote } from "./ChatterSection";

type ActivityRowProps = {
  id: number | string;
  icon: Icon;
  title: string;
  subtitle?: string;
  due: string;
  isLate?: boolean;
  note?: string;
  phase?: Phase; // of one that the record's chatter doesn't hold yet
  onDone?: () => void;
};

export function ActivityRow(props: ActivityRowProps) {
  const { id, icon: Icon, title, subtitle, due, isLate, note, phase, onDone } = props;
  const t = useTranslations("app.form.chatter");
  const unread = useTranslations("app.form.unread");
  const home = useTranslations("erp.accueil.activity");
  const isStacked = useIsStacked();
  const once = useLeavingRow(id);
  const done = onDone && (
    <Button
      label={t("done")}
      aria-label={home("markDoneOf", { title })}
      icon={Check}
      variant="neutral"
      size="md"
      onPress={() => once(onDone)}
      style={styles.done}
    />
  );
  return (
    <View style={styles.row}>
      <View style={styles.icon} aria-hidden>
        <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={isLate ? colors.crimson : colors.primary} />
      </View>
      <View style={styles.content}>
        <View {...asOne(say(title, subtitle, due, note, phase && unread(phase)))} style={styles.texts}>
          <T variant="smallStrong" numberOfLines={2}>
            {title}
          </T>
          {subtitle && (
            <T variant="caption" color={colors.mutedForeground}>
              {subtitle}
            </T>
          )}
          <T variant="caption" color={isLate ? colors.crimson : colors.mutedForeground}>
            {due}
          </T>
          {note && (
            <T variant="caption" color={colors.inkSoft} numberOfLines={2}>
              {note}
            </T>
          )}
          {phase && <WaitingNote phase={phase} />}
        </View>
        {isStacked && done}
      </View>
      {!isStacked && done}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "flex-start",
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
  icon: {
    width: 36,
    height: 36,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  content: { flex: 1, minWidth: 0, gap: spacing.sm },
  texts: { gap: 2 },
  done: { alignSelf: "flex-start", paddingHorizontal: spacing.md },
});
