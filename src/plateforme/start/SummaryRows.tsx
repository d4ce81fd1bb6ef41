import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";

type Row = { label: string; value: string; step: number };

/** What was chosen, each with the way back to it. */
export function SummaryRows({ rows, onEdit }: { rows: Row[]; onEdit: (step: number) => void }) {
  const edit = useTranslations("start.account")("edit");
  const t = useTranslations("erp.plateforme.start");
  return (
    <Section title={t("choices")}>
      <ListGroup inset={16}>
        {rows.map(({ label, value, step }) => (
          <View key={label} style={styles.row}>
            <View style={styles.texts}>
              <T variant="caption" color={colors.mutedForeground}>
                {label}
              </T>
              <T variant="smallStrong">{value}</T>
            </View>
            <Button
              label={edit}
              accessibilityLabel={`${edit} : ${label}`}
              variant="ghost"
              size="md"
              onPress={() => onEdit(step)}
            />
          </View>
        ))}
      </ListGroup>
    </Section>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", paddingLeft: spacing.lg, paddingVertical: spacing.sm },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
