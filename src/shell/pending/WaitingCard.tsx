/*
 * Draws a card with an icon tile, a title and its notes, and puts the caller's children below
 * them. Title and notes are also joined into one text for the head row.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Card } from "@/ui/Card";
import type { Icon } from "@/ui/icon";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

type WaitingCardProps = {
  icon: Icon;
  iconColor?: string;
  title: string;
  /**
   * A note that doesn't apply may be undefined. The others serve as React keys too, so two equal
   * notes on one card would clash.
   */
  notes: (string | undefined)[];
  children?: ReactNode;
};

/** One write that hasn't arrived yet. */
export function WaitingCard({ icon: Icon, iconColor = colors.primary, title, notes, children }: WaitingCardProps) {
  // Only undefined is dropped: ["a", undefined, ""] keeps two entries, and the empty one still
  // takes a line.
  const said = notes.filter((note) => note !== undefined);
  return (
    <Card>
      <View {...asOne(say(title, ...said))} style={styles.head}>
        <View style={styles.tile} aria-hidden>
          <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={iconColor} />
        </View>
        <View style={styles.texts}>
          <T variant="smallStrong">{title}</T>
          {said.map((note) => (
            <T key={note} variant="caption" color={colors.mutedForeground}>
              {note}
            </T>
          ))}
        </View>
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", gap: spacing.md },
  tile: {
    width: 36,
    height: 36,
    borderRadius: radius.lg,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: colors.muted,
  },
  texts: { flex: 1, gap: 2 },
});
