import type { UseQueryResult } from "@tanstack/react-query";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { TIMESHEET_HOURS, type TimesheetEntry, type TimesheetProject } from "@/contract/feuilles-de-temps";
import type { Named } from "@/contract/fields";
import {
  type ErpRecord,
  type Form,
  FormChoice,
  FormDate,
  FormNumber,
  FormText,
  QueryState,
  useTeamFormat,
} from "@/erp/framework";
import { Card } from "@/ui/Card";
import { Chip } from "@/ui/Chip";
import { T } from "@/ui/T";
import { spacing } from "@/ui/theme";
import type { EntryValues } from "./entryValues";

const QUICK = [0.5, 1, 2, 4, 8]; // hours

type EntryFieldsProps = {
  form: Form<EntryValues>;
  record: ErpRecord<TimesheetEntry>;
  projects: UseQueryResult<TimesheetProject[]>;
};

export function EntryFields({ form, record, projects }: EntryFieldsProps) {
  const t = useTranslations("erp.feuilles-de-temps.form");
  const { hours } = useTeamFormat();
  const chosen = form.values.hours;
  return (
    <>
      <FormDate form={form} name="date" required />
      <ProjectFields form={form} projects={projects} own={record.data?.task} />
      <FormNumber
        form={form}
        name="hours"
        hint={chosen === null ? "" : hours(chosen)}
        {...TIMESHEET_HOURS}
        step={0.25}
        decimals={2}
        unit={t("hoursUnit")}
        required
      />
      <View role="radiogroup" aria-label={t("quick")} style={styles.quick}>
        {QUICK.map((one) => (
          <Chip key={one} label={hours(one)} selected={one === chosen} onPress={() => form.set("hours", one)} />
        ))}
      </View>
      <FormText form={form} name="description" kind="long" />
    </>
  );
}

type ProjectFieldsProps = Pick<EntryFieldsProps, "form" | "projects"> & { own?: Named | null };

/** `own`: the task of the entry, which may be done by now and no longer offered. */
function ProjectFields({ form, projects, own }: ProjectFieldsProps) {
  const t = useTranslations("erp.feuilles-de-temps.form");
  if (!projects.data) {
    if (projects.fetchStatus !== "paused") return <QueryState query={projects} rows={1} avatar={false} />;
    return (
      <Card>
        <T variant="smallStrong">{t("project")}</T>
        <T variant="small">{t("projectsOffline")}</T>
      </Card>
    );
  }
  const project = projects.data.find(({ id }) => id === form.values.projectId);
  const isOffered = !own || own.id !== form.values.taskId || project?.tasks.some(({ id }) => id === own.id);
  const tasks = [...(isOffered ? [] : [own]), ...(project?.tasks ?? [])];
  const choice = (id: number | null, label: string, description?: string | null) => ({
    value: id,
    label,
    description: description ?? undefined,
  });
  return (
    <>
      <FormChoice
        form={form}
        name="projectId"
        text="project"
        required
        options={projects.data.map(({ id, name, customer }) => choice(id, name, customer))}
        onChange={() => form.set("taskId", null)}
      />
      {project && (
        <FormChoice
          form={form}
          name="taskId"
          text="task"
          options={[choice(null, t("noTask")), ...tasks.map(({ id, name }) => choice(id, name))]}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  quick: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm, marginTop: -spacing.md },
});
