import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Avatar } from "@/ui/Avatar";
import type { Icon } from "@/ui/icon";
import { asOne } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

const TILE = 36; // points

type TileRowProps = {
  icon?: Icon;
  ink?: string;
  avatar?: string; // a company's name, in place of an icon
  title: string;
  detail?: string;
  label: string; // said in place of the texts
  onPress?: () => void;
  children?: ReactNode; // under the title
};

/** A row whose texts have its whole width: pills stand under them. */
export function TileRow(props: TileRowProps) {
  const { icon: Icon, ink = colors.primary, avatar, title, detail, label, onPress, children } = props;
  const content = (
    <>
      {avatar && <Avatar name={avatar} size={TILE} square />}
      {Icon && (
        <View style={styles.icon} aria-hidden>
          <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={ink} />
        </View>
      )}
      <View style={styles.texts}>
        <T variant="smallStrong" numberOfLines={2}>
          {title}
        </T>
        {detail && (
          <T variant="caption" color={colors.mutedForeground}>
            {detail}
          </T>
        )}
        {children}
      </View>
    </>
  );
  if (!onPress)
    return (
      <View {...asOne(label)} style={styles.row}>
        {content}
      </View>
    );
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
}

/** Pills and a few words, side by side as far as there is room. */
export const TileLine = ({ children }: { children: ReactNode }) => <View style={styles.line}>{children}</View>;

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: spacing.md, paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  pressed: { backgroundColor: colors.muted },
  icon: {
    width: TILE,
    height: TILE,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  texts: { flex: 1, minWidth: 0, gap: spacing.xs },
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
});
