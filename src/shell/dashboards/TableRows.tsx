/*
 * Draws a table as a list of blocks, since each row's cells are laid out anew instead of in
 * columns. TableRow splits the cells into head, middle and trailing, and CellText draws each of
 * them as a pill or as text. The whole row is read out as one phrase.
 */
import { StyleSheet, View } from "react-native";
import type { DashboardCell, DashboardSectionOf } from "@/contract/accueil";
import { ListGroup } from "@/ui/ListGroup";
import { StatusPill } from "@/ui/StatusPill";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { lookOf } from "./rowTones";

/** A table's rows, each a block: the first cell over the others, the last of three or more beside it. */
export function TableRows({ section: { rows, columns } }: { section: DashboardSectionOf<"table"> }) {
  return (
    <ListGroup inset={16}>
      {rows.map(({ key, cells }) => (
        <TableRow key={key} cells={cells} columns={columns} />
      ))}
    </ListGroup>
  );
}

function TableRow({ cells, columns }: { cells: DashboardCell[]; columns: string[] }) {
  const [head, ...others] = cells;
  // Four cells give head 0, middle 1 and 2, trailing 3; two cells give a head and one middle cell.
  // `pop` shortens `others`, a new array, so the `cells` of the answer stay whole. The middle
  // still starts at cell 1, hence `place + 1` for its headings.
  const trailing = cells.length > 2 ? others.pop() : undefined;
  // Built from all the cells, so the trailing one is said with its heading though none is drawn.
  const spoken = cells.map(({ text, badge, sub }, place) =>
    [columns[place], badge || text, sub].filter(Boolean).join(" "),
  );
  return (
    <View {...asOne(say(...spoken))} style={styles.row}>
      <View style={styles.top}>
        <View style={styles.head}>
          {head && <CellText cell={head} isHead />}
          {head?.sub && (
            <T variant="numSmall" color={colors.mutedForeground}>
              {head.sub}
            </T>
          )}
        </View>
        {trailing && (
          <View style={styles.trailing}>
            <CellText cell={trailing} />
          </View>
        )}
      </View>
      {others.length > 0 && (
        <View style={styles.others}>
          {others.map((cell, place) => (
            <View key={String(place)}>
              <T variant="caption" color={colors.mutedForeground}>
                {columns[place + 1] ?? ""}
              </T>
              <CellText cell={cell} />
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

function CellText({ cell, isHead = false }: { cell: DashboardCell; isHead?: boolean }) {
  const { text, badge, tone, strong } = cell;
  const look = lookOf(tone);
  // A badge replaces the text, as it does in the spoken phrase.
  if (badge) return <StatusPill label={badge} tone={look.badge} size="sm" dot={false} />;
  return (
    <T variant={isHead || strong ? "smallStrong" : "small"} color={look.text}>
      {text}
    </T>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.sm, paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  top: { flexDirection: "row", alignItems: "flex-start", justifyContent: "space-between", gap: spacing.md },
  head: { flexShrink: 1 },
  trailing: { flexShrink: 0, maxWidth: "50%" },
  others: { flexDirection: "row", flexWrap: "wrap", columnGap: 20, rowGap: 6 },
});
