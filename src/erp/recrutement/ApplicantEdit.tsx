import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import {
  type RecruitmentApplicant,
  recruitmentApplicantSchema,
  recruitmentApplicantUpdateSchema,
} from "@/contract/recrutement";
import { FormScreen, useInitialOption } from "@/erp/framework";
import { ApplicantFields } from "./ApplicantFields";
import { type ApplicantFormValues, applicantBody, applicantValuesOf } from "./applicantValues";
import { applicantBoard, useApplicant } from "./data";

/** Creates and edits: the address of a new applicant has no id, but perhaps a job. */
export function ApplicantEdit() {
  const t = useTranslations("erp.recrutement.form");
  const states = useTranslations("app.ui.error");
  const record = useApplicant();
  const { space, id, data: applicant } = record;
  const isNew = !id;
  const job = useAskedJob(space, isNew);
  const board = `/erp/${space}/recrutement/${job.option ? `poste/${job.option.id}` : "candidatures"}`;
  const stored = applicant?.name ?? "";
  return (
    <FormScreen<ApplicantFormValues, RecruitmentApplicant>
      record={isNew ? { ...record, list: board } : record}
      texts="erp.recrutement.form"
      eyebrow={(isNew ? job.option?.label : stored) || t("eyebrow")}
      title={t(isNew ? "newTitle" : "editTitle")}
      saveLabel={t(isNew ? "saveNew" : "saveEdit")}
      ready={job.ready}
      complete={job.complete}
      closed={({ canEdit, writeDate }) =>
        !(canEdit && writeDate) && { icon: Lock, title: states("deniedTitle"), body: t("noRight") }
      }
      schema={isNew ? recruitmentApplicantSchema : recruitmentApplicantUpdateSchema}
      initial={(held) => applicantValuesOf(held, job.option)}
      body={(values) => applicantBody(values, isNew)}
      label={({ name }) => t(isNew ? "queueNew" : "queueEdit", { name: name.trim() || stored })}
      errorText={(path) => (path === "name" ? t("needName") : undefined)}
      savedMessage={isNew ? ({ name }) => t("created", { name }) : undefined}
    >
      {(form) => <ApplicantFields form={form} space={space} applicant={applicant} />}
    </FormScreen>
  );
}
export { ApplicantEdit as ApplicantNew };

/** The job that the address names: from its board, which the phone most likely has, else from the space's jobs. */
function useAskedJob(space: string, isNew: boolean) {
  const { job } = useLocalSearchParams<{ job?: string }>();
  const asked = isNew ? Number(job) || 0 : 0;
  const shown = useQuery({ ...applicantBoard(space, asked), enabled: false }).data?.job;
  const found = useInitialOption(space, { kind: "job" }, shown ? 0 : asked);
  if (!shown) return found;
  return { ready: true, complete: true, option: { id: shown.id, label: shown.name, detail: shown.department?.name } };
}
