import type { ImageSource } from "expo-image";
import Check from "lucide-react-native/icons/check";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { memo, type ReactNode } from "react";
import { Pressable, type Role, StyleSheet, View } from "react-native";
import { Avatar } from "./Avatar";
import { CountBadge } from "./CountBadge";
import type { Icon } from "./icon";
import { StatusPill } from "./StatusPill";
import { asOne, say } from "./say";
import { onFirstTap } from "./secondTap";
import { T, useRoom } from "./T";
import { colors, ICON_STROKE, iconSize, radius, spacing, type Tone } from "./theme";

const iconColors = {
  brand: colors.primary,
  neutral: colors.inkSoft,
  info: colors.primary,
  success: colors.success,
  attention: colors.crimson,
  danger: colors.danger,
} as const;

export type ListRowProps = {
  title: string;
  titleLines?: number;
  subtitle?: string;
  subtitleLines?: number;
  subtitleIcon?: Icon;
  meta?: string; // a reference or a code
  icon?: Icon;
  iconTone?: keyof typeof iconColors;
  place?: number; // among the rows, on a disc
  avatar?: string; // a name
  avatarUri?: string | ImageSource | null;
  avatarSquare?: boolean;
  value?: string;
  valueColor?: string;
  valueCaption?: string;
  valueCaptionMono?: boolean;
  pill?: string;
  pillTone?: Tone;
  count?: number;
  trailing?: ReactNode;
  chevron?: boolean;
  selected?: boolean; // a check mark; false: none, and no chevron either
  checked?: boolean; // said, not shown
  destructive?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  accessibilityRole?: Role;
};

/** On a screen narrower than this, at the ordinary font size, a value stands under the texts: beside them neither has room. */
const STACKED_BELOW = 335;
/** Large text on a small screen: a pill stands under the texts too, and they have a line more. */
const CRAMPED_BELOW = 240;
export const useIsStacked = (): boolean => useRoom() < STACKED_BELOW;

/** The row of every list, group and sheet. */
export const ListRow = memo(function ListRow(props: ListRowProps) {
  const { title, subtitle, meta, icon, avatar, value, valueCaption, pill, count, trailing, selected, disabled } = props;
  const { onPress, onLongPress, accessibilityRole: role = "button" } = props;
  const room = useRoom();
  const isStacked = room < STACKED_BELOW;
  const isCramped = room < CRAMPED_BELOW;
  const hasValue = !!(value || valueCaption);
  const hasPicture = icon !== undefined || avatar !== undefined || props.place !== undefined;
  const isPillBelow = hasValue || !!trailing || isCramped || (isStacked && hasPicture); // or the texts had no room
  const label = props.accessibilityLabel ?? say(title, subtitle, meta, pill, value, valueCaption, !!count && count);
  const hasChevron = props.chevron ?? (!!onPress && !trailing && selected === undefined);

  const content = (
    <>
      <Leading {...props} />
      <View style={styles.texts}>
        <Texts
          {...props}
          titleLines={props.titleLines ?? (isCramped || hasValue ? 2 : 1)}
          subtitleLines={props.subtitleLines ?? (isStacked ? 3 : 2)}
        />
        {hasValue && isStacked && (
          <View style={styles.valueBelow}>
            <Value {...props} />
          </View>
        )}
        {pill && isPillBelow && <StatusPill label={pill} tone={props.pillTone} size="sm" style={styles.pillBelow} />}
      </View>
      {pill && !isPillBelow && (
        <StatusPill label={pill} tone={props.pillTone} size="sm" dot={false} style={styles.pill} />
      )}
      {!!count && <CountBadge count={count} tone="soft" />}
      {hasValue && !isStacked && (
        <View style={styles.value}>
          <Value {...props} isAtEnd />
        </View>
      )}
    </>
  );
  const marks = (
    <>
      {selected && <Check size={iconSize.md} strokeWidth={ICON_STROKE + 0.5} color={colors.primary} aria-hidden />}
      {hasChevron && (
        <ChevronRight size={iconSize.md - 2} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
      )}
    </>
  );
  const look = [styles.row, disabled && styles.off];
  if (!onPress && !onLongPress)
    return (
      <View {...(!trailing && asOne(label))} style={look}>
        {content}
        {trailing}
        {marks}
      </View>
    );

  const control = {
    role,
    "aria-label": label,
    accessibilityHint: props.accessibilityHint,
    "aria-disabled": !!disabled,
    "aria-selected": selected,
    "aria-checked": role === "radio" ? selected === true : props.checked,
    disabled,
    onPress: onFirstTap(onPress),
    onLongPress,
  };
  if (!trailing)
    return (
      <Pressable {...control} style={({ pressed }) => [look, pressed && styles.pressed]}>
        {content}
        {marks}
      </Pressable>
    );
  // What trails may be a button itself, and one button in another is out of a screen reader's reach: they lie side by side.
  return (
    <View style={look}>
      <Pressable {...control} style={({ pressed }) => [StyleSheet.absoluteFill, pressed && styles.pressed]} />
      <View style={styles.untouched} aria-hidden>
        {content}
      </View>
      {trailing}
      {marks}
    </View>
  );
});

function Leading({ icon: Icon, iconTone = "brand", place, avatar, avatarUri, avatarSquare, selected }: ListRowProps) {
  if (Icon)
    return (
      <View style={styles.icon} aria-hidden>
        <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={iconColors[iconTone]} />
      </View>
    );
  if (place !== undefined)
    return (
      <View style={[styles.icon, styles.place, selected && styles.chosenPlace]} aria-hidden>
        <T
          variant="smallStrong"
          color={selected ? colors.primaryForeground : colors.inkSoft}
          maxFontSizeMultiplier={1.2}
        >
          {place}
        </T>
      </View>
    );
  return avatar === undefined ? null : <Avatar name={avatar} uri={avatarUri} square={avatarSquare} />;
}

function Texts(props: ListRowProps) {
  const { title, titleLines, subtitle, subtitleLines, subtitleIcon: Mark, meta, destructive } = props;
  const under = subtitle && (
    <T variant="caption" color={colors.mutedForeground} numberOfLines={subtitleLines} style={Mark && styles.marked}>
      {subtitle}
    </T>
  );
  return (
    <>
      <T variant="smallStrong" color={destructive ? colors.danger : undefined} numberOfLines={titleLines}>
        {title}
      </T>
      {Mark ? (
        <View style={styles.withMark}>
          <Mark size={14} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
          {under}
        </View>
      ) : (
        under
      )}
      {meta && (
        <T variant="monoSmall" color={colors.mutedForeground} numberOfLines={2}>
          {meta}
        </T>
      )}
    </>
  );
}

function Value({ value, valueColor, valueCaption, valueCaptionMono, isAtEnd }: ListRowProps & { isAtEnd?: boolean }) {
  const lines = isAtEnd && { numberOfLines: 1, style: styles.atEnd };
  return (
    <>
      {value && (
        <T variant="num" color={valueColor} {...lines}>
          {value}
        </T>
      )}
      {/* Two lines: an amount cut short would read as another amount. */}
      {valueCaption && (
        <T
          variant={valueCaptionMono ? "numSmall" : "caption"}
          color={colors.mutedForeground}
          {...lines}
          numberOfLines={isAtEnd ? 2 : undefined}
        >
          {valueCaption}
        </T>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
  untouched: { flex: 1, flexDirection: "row", alignItems: "center", gap: spacing.md, pointerEvents: "none" },
  pressed: { backgroundColor: colors.muted },
  off: { opacity: 0.5 },
  icon: {
    width: 36,
    height: 36,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  place: { borderRadius: radius.pill },
  chosenPlace: { backgroundColor: colors.primary },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  withMark: { flexDirection: "row", alignItems: "center", gap: spacing.xs },
  marked: { flexShrink: 1 },
  pill: { alignSelf: "center", maxWidth: "45%" },
  pillBelow: { marginTop: 2 }, // 4 with the gap
  value: { maxWidth: "45%", alignItems: "flex-end" },
  valueBelow: { flexDirection: "row", flexWrap: "wrap", alignItems: "baseline", columnGap: spacing.sm },
  atEnd: { textAlign: "right" },
});
