import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { SpaceRun } from "@/contract/admin";
import { useGroupTexts } from "@/erp/framework/texts";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { TeamPill, useTeamStatus } from "../statuses";
import { useCatalogNames } from "../useCatalogNames";
import { useMediumDate } from "../useMediumDate";

const SHOWN = 5;

/** What was installed, removed or updated in the space. */
export function RunsSection({ runs }: { runs: SpaceRun[] }) {
  const t = useTranslations("erp.admin.space");
  const none = useTranslations("admin.space.runs")("empty");
  return (
    <Section title={t("runs")}>
      {runs.length > 0 ? (
        <ListGroup inset={spacing.lg}>
          {runs.slice(0, SHOWN).map((run) => (
            <RunRow key={run.id} run={run} />
          ))}
        </ListGroup>
      ) : (
        <T variant="small" color={colors.mutedForeground}>
          {none}
        </T>
      )}
    </Section>
  );
}

function RunRow({ run: { kind, number, status, apps, actor, queuedAt, error } }: { run: SpaceRun }) {
  const t = useTranslations("admin.space.runs");
  const kinds = useGroupTexts("admin.space.runs.kinds");
  const statusOf = useTeamStatus("run");
  const dateOf = useMediumDate();
  const { appNames } = useCatalogNames();
  const name = kinds(kind);
  const about = dots(appNames(apps), actor ? t("by", { actor }) : t("resumed"), dateOf(queuedAt));
  return (
    <View accessible aria-label={say(name, `#${number}`, statusOf(status).label, about, error)} style={styles.row}>
      <View style={styles.head}>
        <T variant="smallStrong" style={styles.name}>
          {dots(name, `#${number}`)}
        </T>
        <TeamPill of="run" state={status} />
      </View>
      <T variant="caption" color={colors.mutedForeground} numberOfLines={2}>
        {about}
      </T>
      {error && (
        <T variant="monoSmall" color={colors.crimsonInk} numberOfLines={3} selectable>
          {error}
        </T>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.xs, paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  head: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  name: { flex: 1 },
});
