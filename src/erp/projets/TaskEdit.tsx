import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import FilePen from "lucide-react-native/icons/file-pen";
import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import {
  PROJETS_TASK_HOURS_MAX,
  projetsTaskCreateSchema,
  projetsTaskUpdateSchema,
  type TaskRecord,
} from "@/contract/projets";
import {
  type Form,
  FormChoice,
  FormDate,
  FormNumber,
  FormRelation,
  FormScreen,
  FormText,
  options,
  textsOf,
  useInitialOption,
  useRouteId,
} from "@/erp/framework";
import { projectBoard, useTask } from "./data";

type Values = ReturnType<typeof valuesOf>;
const valuesOf = (task: TaskRecord | undefined, stage: LookupOption | null) => ({
  ...textsOf(task, "name", "description"),
  stageId: stage, // of a new one
  assigneeIds: options(task?.assignees.map(({ userId, name }) => ({ id: userId, name }))),
  deadline: task?.deadline ?? null,
  tagIds: options(task?.tags),
  priority: task?.priority ?? false,
  allocatedHours: task?.allocatedHours ?? null,
});
const idsOf = (chosen: LookupOption[]) => chosen.map(({ id }) => id);
const bodyOf = ({ stageId, allocatedHours, ...values }: Values, baseline?: Values) => ({
  ...values,
  assigneeIds: idsOf(values.assigneeIds),
  tagIds: idsOf(values.tagIds),
  ...(stageId && { stageId: stageId.id }),
  allocatedHours: allocatedHours ?? (typeof baseline?.allocatedHours === "number" ? 0 : undefined), // 0 takes them away
});

/** Creates a task in the project of the address, or edits one. */
export function TaskEdit() {
  const t = useTranslations("erp.projets");
  const record = useTask();
  const { space, data: task } = record;
  const isNew = !record.id;
  const routeProject = useRouteId("project");
  const project = isNew ? routeProject : (task?.project.id ?? 0);
  const { etape } = useLocalSearchParams<{ etape?: string }>();
  const stage = useInitialOption(space, { kind: "task-stage", parent: project }, isNew ? Number(etape) : 0);
  const name = useQuery({ ...projectBoard(space, project), enabled: isNew && project > 0 }).data?.project.name;
  const stateOf = (key: "pending" | "locked") => ({
    icon: FilePen,
    title: t(`edit.${key}Title`),
    body: t(`edit.${key}Body`),
  });
  const board = `/erp/${space}/projets/${project}`;
  const inProject = { path: `/erp/${space}/projets/projects/${project}/tasks`, list: board };
  return (
    <FormScreen<Values, TaskRecord>
      record={isNew ? { ...record, ...inProject } : record}
      texts="erp.projets.form"
      eyebrow={task?.project.name ?? name}
      title={isNew ? t("form.title") : t("edit.title")}
      saveLabel={isNew ? t("form.submit") : t("edit.save")}
      ready={stage.ready}
      complete={stage.complete}
      closed={({ canEdit, writeDate }, { pending }) =>
        pending ? stateOf("pending") : !(canEdit && writeDate) && stateOf("locked")
      }
      schema={isNew ? projetsTaskCreateSchema : projetsTaskUpdateSchema}
      initial={(stored) => valuesOf(stored, stage.option)}
      body={bodyOf}
      label={({ name }) =>
        isNew
          ? t("form.queueLabel", { name: name.trim() || t("form.title") })
          : t("edit.queueLabel", { name: name.trim() || (task?.name ?? "") })
      }
      errorText={(path) => (path === "name" ? t("form.nameRequired") : undefined)}
      savedMessage={({ name }) => (isNew ? t("form.created", { name }) : t("edit.saved"))}
    >
      {(form) => <TaskFields form={form} project={project} task={task} />}
    </FormScreen>
  );
}
export { TaskEdit as TaskNew };

function TaskFields({ form, project, task }: { form: Form<Values>; project: number; task?: TaskRecord }) {
  const t = useTranslations("erp.projets.form");
  return (
    <>
      <FormText form={form} name="name" required autoFocus={!task} />
      {!task && (
        <FormRelation
          form={form}
          name="stageId"
          text="stage"
          hint={form.values.stageId ? "" : undefined}
          kind="task-stage"
          parent={project}
          preload
        />
      )}
      <FormRelation form={form} name="assigneeIds" text="assignees" kind="user" preload multiple />
      <FormDate form={form} name="deadline" min={task ? undefined : "today"} />
      <FormRelation form={form} name="tagIds" text="tags" kind="project-tag" multiple create />
      <FormChoice
        form={form}
        name="priority"
        chips
        options={[
          { value: false, label: t("normal") },
          { value: true, label: t("high") },
        ]}
      />
      {(!task || task.allocatedHours !== null) && (
        <FormNumber
          form={form}
          name="allocatedHours"
          text="hours"
          max={PROJETS_TASK_HOURS_MAX}
          step={0.5}
          decimals={2}
          unit={t("hoursUnit")}
        />
      )}
      <FormText form={form} name="description" kind="long" />
    </>
  );
}
