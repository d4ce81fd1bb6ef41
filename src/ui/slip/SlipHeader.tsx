import type { ReactNode } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { T, useFontScale } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";

type SlipHeaderProps = {
  kind: string; // "Facture"
  reference?: string;
  issuer?: string;
  issuerDetail?: string;
  date?: string; // only without an issuer
  partyLabel?: string;
  party?: string;
  status?: ReactNode;
};

const WIDEST = 720; // a slip grows no further
const SIDES = 72; // what page and slip leave free beside it
const NARROW = 240; // below this, texts at their plain size need the whole width
const LETTER = 10.5; // about the width of one letter of the issuer

/** One column, or two? Side by side, the issuer's longest word must fit into half the width. */
export function headerLayout(window: number, fontScale: number, issuer = "") {
  const usable = Math.min(window, WIDEST) - SIDES;
  const longestWord = Math.max(...issuer.split(/\s+/).map((word) => word.length)) * LETTER * fontScale;
  return {
    isStacked: usable / fontScale < NARROW || longestWord > usable / 2,
    issuerLines: longestWord > usable ? 1 : 2,
  };
}

export function SlipHeader(props: SlipHeaderProps) {
  const { kind, reference, issuer, issuerDetail, date, partyLabel, party, status } = props;
  const { isStacked, issuerLines } = headerLayout(useWindowDimensions().width, useFontScale(), issuer);
  const end = isStacked ? undefined : styles.endText;
  return (
    <View style={styles.header}>
      <View style={isStacked ? styles.stack : styles.row}>
        <View style={isStacked ? styles.titles : styles.start}>
          <T variant="overline" color={colors.mutedForeground} role="heading">
            {kind}
          </T>
          {reference && (
            <T variant="mono" selectable>
              {reference}
            </T>
          )}
        </View>
        {issuer ? (
          <View style={isStacked ? styles.titles : styles.end}>
            <T variant="brand" numberOfLines={issuerLines} style={end}>
              {issuer}
            </T>
            {issuerDetail && (
              <T variant="caption" color={colors.mutedForeground} style={end}>
                {issuerDetail}
              </T>
            )}
          </View>
        ) : (
          date && (
            <T variant="numSmall" color={colors.mutedForeground} style={end}>
              {date}
            </T>
          )
        )}
      </View>
      {party && (
        <View style={styles.titles}>
          {partyLabel && (
            <T variant="caption" color={colors.mutedForeground}>
              {partyLabel}
            </T>
          )}
          <T variant="bodyStrong">{party}</T>
        </View>
      )}
      {status}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.md },
  row: { flexDirection: "row", alignItems: "flex-start", justifyContent: "space-between", gap: spacing.md },
  stack: { gap: spacing.sm },
  titles: { gap: 2 },
  start: { maxWidth: "50%", flexShrink: 1, gap: 2 },
  end: { flex: 1, gap: 2 },
  endText: { textAlign: "right" },
});
