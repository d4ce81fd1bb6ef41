import type { LookupOption } from "@/contract/fields";
import type { RecruitmentApplicant } from "@/contract/recrutement";
import type { WriteFile } from "@/core/api";
import { idOf, option, options, textsOf } from "@/erp/framework";

export type ApplicantFormValues = ReturnType<typeof applicantValuesOf>;
export const applicantValuesOf = (applicant?: RecruitmentApplicant, job: LookupOption | null = null) => ({
  ...textsOf(applicant, "name", "email", "phone"),
  cv: null as WriteFile | null, // a new one
  jobId: applicant ? option(applicant.job) : job,
  degreeId: option(applicant?.degree),
  sourceId: option(applicant?.source),
  categoryIds: options(applicant?.tags ?? []),
  salaryExpected: applicant?.expectedSalary?.amount ?? null,
  availability: applicant?.availability ?? null,
  priority: applicant?.priority ?? 0,
  salaryProposed: applicant?.proposedSalary?.amount ?? null,
});

/** Everything travels each time, as 0 or an empty text where there is nothing. Stars and an offer come later. */
export function applicantBody(values: ApplicantFormValues, isNew: boolean) {
  const { cv, priority, salaryProposed, ...rest } = values;
  return {
    ...rest,
    jobId: idOf(values.jobId),
    degreeId: idOf(values.degreeId),
    sourceId: idOf(values.sourceId),
    categoryIds: values.categoryIds.map(({ id }) => id),
    salaryExpected: values.salaryExpected ?? 0,
    availability: values.availability ?? "",
    ...(!isNew && { priority, salaryProposed: salaryProposed ?? 0 }),
    ...(cv && { cv }),
  };
}
