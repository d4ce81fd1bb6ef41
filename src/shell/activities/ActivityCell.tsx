import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import type { Icon } from "@/ui/icon";
import { T, useFontScale } from "@/ui/T";
import { colors, HIT, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { DoneButton } from "./DoneButton";

type ActivityCellProps = {
  id: number;
  icon: Icon;
  tile?: number; // the icon's square, in points
  iconColor?: string;
  title: string;
  detail?: string;
  said: string;
  onOpen: () => void;
  onDone: () => void;
  children?: ReactNode; // under the texts
};

/** An activity in a list: the row opens it, the button beside it marks it done. */
export function ActivityCell(props: ActivityCellProps) {
  const {
    id,
    icon: Icon,
    tile = 36,
    iconColor = colors.primary,
    title,
    detail,
    said,
    onOpen,
    onDone,
    children,
  } = props;
  const isLarge = useFontScale() > 1.15; // the texts need the room
  return (
    <View style={isLarge ? undefined : styles.row}>
      <Pressable
        role="button"
        aria-label={said}
        onPress={onOpen}
        style={({ pressed }) => [styles.main, isLarge ? styles.over : styles.beside, pressed && styles.pressed]}
      >
        <View style={[styles.tile, { width: tile, height: tile }]} aria-hidden>
          <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={iconColor} />
        </View>
        <View style={styles.texts}>
          <T variant="smallStrong" numberOfLines={2}>
            {title}
          </T>
          {detail && (
            <T variant="caption" color={colors.mutedForeground} numberOfLines={2}>
              {detail}
            </T>
          )}
          {children}
        </View>
      </Pressable>
      <View style={[styles.done, isLarge && styles.under]}>
        <DoneButton id={id} title={title} onPress={onDone} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center" },
  beside: { flex: 1 },
  main: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    paddingLeft: spacing.lg,
    paddingVertical: 10,
  },
  pressed: { backgroundColor: colors.muted },
  tile: { borderRadius: radius.lg, alignItems: "center", justifyContent: "center", backgroundColor: colors.muted },
  texts: { flex: 1, gap: 2 },
  over: { paddingRight: spacing.lg, paddingBottom: HIT + spacing.lg }, // it opens from beside the button too
  done: { paddingHorizontal: spacing.md },
  under: { position: "absolute", right: 0, bottom: spacing.sm },
});
