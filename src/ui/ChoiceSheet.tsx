import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { ListGroup, TEXT_INSET } from "./ListGroup";
import { ListRow, type ListRowProps } from "./ListRow";
import { Sheet, type SheetProps } from "./Sheet";
import { colors, spacing } from "./theme";

/** A row as lists have it. With `selected`, true or false, it is one of several values; without, an action. */
export type Choice = Omit<ListRowProps, "onPress"> & { key: string | number; onPress: () => void };

type ChoiceSheetProps = Pick<SheetProps, "visible" | "onClose" | "title" | "description" | "dismissible"> & {
  rows: readonly Choice[];
  staysOpen?: boolean; // a row sends something, and the caller closes once it is answered
  children?: ReactNode; // above the rows: a search, a note, what shows in place of rows
};

/**
 * Every sheet that asks for one thing among several. It closes first and acts then, as what a row opens would lie
 * under it.
 *
 *     <ChoiceSheet {...sheet} title={t("more")} rows={[{ key: "pdf", title: t("pdf"), icon: FileText, onPress: share }]} />
 */
export function ChoiceSheet({ rows, staysOpen, children, ...sheet }: ChoiceSheetProps) {
  const hasLead = rows.some((row) => row.icon || row.avatar || row.place);
  const [tallest, setTallest] = useState(0);
  const isRadio = rows.some((row) => row.selected !== undefined);
  return (
    <Sheet {...sheet}>
      {children}
      <View
        role={isRadio ? "radiogroup" : undefined}
        aria-label={isRadio ? sheet.title : undefined}
        // a search that leaves fewer rows would otherwise sink while one types in it
        style={{ minHeight: tallest }}
        onLayout={({ nativeEvent }) => setTallest(Math.max(tallest, nativeEvent.layout.height))}
      >
        {rows.length > 0 && (
          <ListGroup inset={hasLead ? TEXT_INSET : spacing.lg}>
            {rows.map(({ key, onPress, ...row }) => (
              <View key={key} style={row.selected && styles.chosen}>
                <ListRow
                  titleLines={2}
                  accessibilityRole={isRadio ? "radio" : "button"}
                  chevron={false}
                  {...row}
                  onPress={() => {
                    if (!staysOpen) sheet.onClose();
                    onPress();
                  }}
                />
              </View>
            ))}
          </ListGroup>
        )}
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({ chosen: { backgroundColor: colors.infoSoft } });
