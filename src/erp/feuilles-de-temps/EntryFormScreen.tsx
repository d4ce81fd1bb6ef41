import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import Clock from "lucide-react-native/icons/clock";
import { useTranslations } from "use-intl";
import {
  type TimesheetEntry,
  timesheetsEntryInputSchema,
  timesheetsEntryPatchSchema,
} from "@/contract/feuilles-de-temps";
import { realDay } from "@/contract/fields";
import { todayIso } from "@/core/dates";
import { FormScreen, StateScreen, useRouteId, useSpace, useTeamFormat } from "@/erp/framework";
import { timesheetProjects, useEntry } from "./data";
import { EntryFields } from "./EntryFields";
import { type EntryValues, entryBody } from "./entryValues";
import { RemoveEntry } from "./RemoveEntry";

/** Logs time; with an id in the address, corrects or removes what was logged. */
export function EntryFormScreen() {
  const t = useTranslations("erp.feuilles-de-temps");
  const shared = useTranslations("erp.employes.shared");
  const { hours } = useTeamFormat();
  const asked = useLocalSearchParams<{ date?: string }>().date ?? "";
  const date = realDay.safeParse(asked).success ? asked : todayIso();
  const record = useEntry(useSpace(), useRouteId(), date);
  const projects = useQuery(timesheetProjects(record.space));
  const isNew = record.id === 0;
  if (!isNew && !record.data) {
    const missing = { icon: Clock, title: t("form.editLabel"), body: t("form.missing") };
    return <StateScreen record={record} rows={3} closed={record.query.isSuccess && missing} />;
  }

  const projectOf = ({ projectId }: EntryValues) => projects.data?.find(({ id }) => id === projectId);
  const savedText = (sent: EntryValues) =>
    isNew ? t("form.saved", { hours: hours(sent.hours ?? 0) }) : t("form.updated");
  return (
    <FormScreen<EntryValues, TimesheetEntry>
      record={record}
      follows={!record.pending}
      texts="erp.feuilles-de-temps.form"
      title={t(isNew ? "form.title" : "form.editTitle")}
      eyebrow={t("title")}
      saveLabel={t("form.submit")}
      schema={isNew ? timesheetsEntryInputSchema : timesheetsEntryPatchSchema}
      initial={(entry) => ({
        date: entry?.date ?? date,
        projectId: entry?.project.id ?? null,
        taskId: entry?.task?.id ?? null,
        hours: entry?.hours ?? 1,
        description: entry?.description ?? "",
      })}
      body={entryBody}
      blocked={(values) => !projectOf(values)}
      label={(values) =>
        t("form.queueLabel", { hours: hours(values.hours ?? 0), project: projectOf(values)?.name ?? "" })
      }
      queuedMessage={shared("queued")}
      savedMessage={(_, sent) => savedText(sent)}
      savedBefore={savedText}
      footer={(form) =>
        !!record.data && !record.pending && <RemoveEntry form={form} record={record} entry={record.data} />
      }
    >
      {(form) => <EntryFields form={form} record={record} projects={projects} />}
    </FormScreen>
  );
}
