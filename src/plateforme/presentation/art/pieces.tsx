import { Children, isValidElement, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import Svg, { Path } from "react-native-svg";
import { Avatar } from "@/ui/Avatar";
import type { Icon } from "@/ui/icon";
import { ListSeparator } from "@/ui/ListGroup";
import { StatusPill } from "@/ui/StatusPill";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing, type Tone } from "@/ui/theme";

// What the presentation's pictures are made of: the app's own pieces, which nobody can touch here.

/** A card; `ruled`: with lines between its rows. */
export function Panel({ centred, ruled, children }: { centred?: boolean; ruled?: boolean; children: ReactNode }) {
  const rows = Children.toArray(children).filter(isValidElement);
  return (
    <View style={[styles.panel, centred && styles.centred]}>
      {rows.map((row, index) => (
        <View key={row.key} style={ruled && styles.row}>
          {ruled && index > 0 && <ListSeparator inset={0} />}
          {row}
        </View>
      ))}
    </View>
  );
}

const tileLooks = {
  brand: { ink: colors.primary, fill: colors.tile },
  success: { ink: colors.success, fill: colors.successSoft },
  muted: { ink: colors.mutedForeground, fill: colors.muted },
} as const;
export type TileTone = keyof typeof tileLooks;

export function IconTile({ icon: Icon, tone = "brand", size = 40 }: { icon: Icon; tone?: TileTone; size?: number }) {
  const { ink, fill } = tileLooks[tone];
  const shape = { width: size, height: size, borderRadius: Math.round(size * 0.3), backgroundColor: fill };
  return (
    <View style={[styles.tile, shape]}>
      <Icon size={size >= 56 ? iconSize.lg + 8 : iconSize.md} strokeWidth={ICON_STROKE} color={ink} />
    </View>
  );
}

type ArtRowProps = {
  icon?: Icon;
  tone?: TileTone;
  avatar?: string;
  title: string;
  detail?: string | ReactNode;
  mono?: boolean;
  pill?: string;
  pillTone?: Tone;
};

export function ArtRow({ icon, tone, avatar, title, detail, mono, pill, pillTone }: ArtRowProps) {
  return (
    <View style={styles.artRow}>
      {avatar !== undefined ? <Avatar name={avatar} size={40} square /> : icon && <IconTile icon={icon} tone={tone} />}
      <View style={styles.texts}>
        <T variant="smallStrong" numberOfLines={2}>
          {title}
        </T>
        {typeof detail === "string" ? (
          <T variant={mono ? "monoSmall" : "caption"} color={colors.mutedForeground} numberOfLines={1}>
            {detail}
          </T>
        ) : (
          detail
        )}
      </View>
      {pill && <StatusPill label={pill} tone={pillTone} size="sm" style={styles.pill} />}
    </View>
  );
}

/** Hangs under the row above it, as in a tree. */
export const Branch = ({ children }: { children: ReactNode }) => (
  <View style={styles.branch}>
    <Svg width={22} height={30} style={styles.elbow}>
      <Path
        d="M1 0 V20 a8 8 0 0 0 8 8 H22"
        stroke={colors.slateLight}
        strokeWidth={1.5}
        strokeLinecap="round"
        fill="none"
      />
    </Svg>
    <View style={styles.texts}>{children}</View>
  </View>
);

export const Arrow = () => (
  <Svg width={18} height={10}>
    <Path
      d="M1 5 H15 M11 1 L16 5 L11 9"
      stroke={colors.slateLight}
      strokeWidth={1.5}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
  </Svg>
);

const styles = StyleSheet.create({
  panel: { ...surface, width: "100%", padding: spacing.lg, gap: spacing.md },
  centred: { alignItems: "center" },
  row: { gap: spacing.md },
  tile: { alignItems: "center", justifyContent: "center", borderCurve: "continuous" },
  artRow: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  pill: { alignSelf: "center", maxWidth: "45%" },
  branch: { flexDirection: "row", alignItems: "center", gap: 6, paddingLeft: 21 },
  elbow: { marginTop: -26 },
});
