import type { ReactNode } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { T } from "./T";
import { colors, radius, spacing } from "./theme";

export type SectionHeadingProps = {
  title?: string;
  description?: string;
  action?: { label: string; onPress: () => void };
  style?: StyleProp<ViewStyle>;
};

/** A part of a screen under a small heading. */
export function Section({
  title,
  description,
  action,
  style,
  children,
}: SectionHeadingProps & { children?: ReactNode }) {
  return (
    <View style={[styles.section, style]}>
      {(title || action) && <SectionHeading title={title} description={description} action={action} />}
      {children}
    </View>
  );
}

export function SectionHeading({ title, description, action, style }: SectionHeadingProps) {
  return (
    <View style={[styles.heading, style]}>
      <View style={description ? styles.titles : styles.title}>
        {title && (
          <T variant="smallStrong" color={colors.mutedForeground} role="heading" aria-level={2}>
            {title}
          </T>
        )}
        {description && (
          <T variant="small" color={colors.inkSoft}>
            {description}
          </T>
        )}
      </View>
      {action && (
        <Pressable
          role="button"
          aria-label={action.label}
          hitSlop={8}
          onPress={action.onPress}
          style={({ pressed }) => [styles.action, pressed && styles.pressed]}
        >
          <T variant="smallStrong" color={colors.primary}>
            {action.label}
          </T>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  heading: {
    minHeight: 24,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    columnGap: spacing.md,
    paddingHorizontal: 4,
  },
  title: { flexGrow: 1, flexShrink: 1 }, // the action goes below a longer one
  titles: { flex: 1, minWidth: "40%", gap: 4 }, // a longer action goes below
  action: { minHeight: 32, justifyContent: "center", paddingHorizontal: 8, marginRight: -8, borderRadius: radius.md },
  pressed: { backgroundColor: colors.secondary },
});
