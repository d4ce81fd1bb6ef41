import { useTranslations } from "use-intl";
import { type EmployeeRecord, employeesEmployeeSchema, employeesEmployeeUpdateSchema } from "@/contract/employes";
import type { PickedPhoto } from "@/core/device/pickPhoto";
import {
  type Form,
  FormPicture,
  FormRelation,
  FormScreen,
  FormSection,
  FormText,
  idOf,
  option,
  options,
  textsOf,
} from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useEmployee, useEmployeePhoto } from "./data";

type Values = ReturnType<typeof valuesOf>;
const valuesOf = (person?: EmployeeRecord) => ({
  ...textsOf(person, "name", "jobTitle", "mobilePhone", "workPhone", "workEmail"),
  photo: null as PickedPhoto | null,
  jobId: option(person?.job),
  departmentId: option(person?.department),
  parentId: option(person?.manager),
  workLocationId: option(person?.workLocation),
  categoryIds: options(person?.tags),
});

const bodyOf = ({ photo, ...values }: Values) => ({
  ...values,
  jobId: idOf(values.jobId),
  departmentId: idOf(values.departmentId),
  parentId: idOf(values.parentId),
  workLocationId: idOf(values.workLocationId),
  categoryIds: values.categoryIds.map(({ id }) => id),
  ...(photo && { photo }),
});

/** Creates and edits: the address of a new record has no id. */
export function EmployeeEdit() {
  const t = useTranslations("erp.employes.form");
  const shared = useTranslations("erp.employes.shared");
  const record = useEmployee();
  const isNew = !record.id;
  const person = record.query.data;
  return (
    <FormScreen<Values, EmployeeRecord>
      record={record}
      texts="erp.employes.form"
      eyebrow={person?.name ?? t("eyebrow")}
      title={t(isNew ? "newTitle" : "editTitle")}
      saveLabel={t(isNew ? "saveNew" : "saveEdit")}
      closed={({ canEdit, writeDate }) =>
        !(canEdit && writeDate) && { title: shared("noAccessTitle"), body: t("noRight") }
      }
      schema={isNew ? employeesEmployeeSchema : employeesEmployeeUpdateSchema}
      initial={valuesOf}
      body={bodyOf}
      label={({ name }) => t(isNew ? "queueNew" : "queueEdit", { name: name.trim() })}
      errorText={(path) => (path === "name" ? t("needName") : undefined)}
      savedMessage={isNew ? ({ name }) => t("created", { name }) : undefined}
    >
      {(form) => <EmployeeFields form={form} space={record.space} person={person} />}
    </FormScreen>
  );
}
export { EmployeeEdit as EmployeeNew };

function EmployeeFields({ form, space, person }: { form: Form<Values>; space: string; person?: EmployeeRecord }) {
  const t = useTranslations("erp.employes.form");
  const photoOf = useEmployeePhoto(space);
  const { name, jobId, jobTitle } = form.values;
  const phone = t("phonePlaceholder");
  return (
    <>
      <FormPicture form={form} name="photo" round>
        {(uri) =>
          uri || person ? (
            <Avatar name={name || person?.name || ""} uri={uri ?? (person && photoOf(person, 256))} size={96} />
          ) : null
        }
      </FormPicture>
      <FormText form={form} name="name" kind="words" required />
      <FormSection title={t("work")}>
        <FormRelation
          form={form}
          name="jobId"
          text="job"
          kind="job"
          preload
          onChange={(job) => {
            const isFollowing = !jobTitle.trim() || jobTitle === jobId?.label;
            if (job && isFollowing) form.set("jobTitle", job.label);
          }}
        />
        <FormText form={form} name="jobTitle" />
        <FormRelation form={form} name="departmentId" text="department" kind="department" preload />
        <FormRelation
          form={form}
          name="parentId"
          text="manager"
          hint={person ? "" : undefined}
          kind="employee"
          preload
        />
        <FormRelation form={form} name="workLocationId" text="workLocation" kind="work-location" preload />
        <FormRelation form={form} name="categoryIds" text="tags" kind="employee-category" multiple create />
      </FormSection>
      <FormSection title={t("coordinates")}>
        <FormText form={form} name="mobilePhone" placeholder={phone} />
        <FormText form={form} name="workPhone" placeholder={phone} />
        <FormText form={form} name="workEmail" />
      </FormSection>
      <T variant="caption" color={colors.mutedForeground}>
        {t("private")}
      </T>
    </>
  );
}
