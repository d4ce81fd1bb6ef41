import { useTranslations } from "use-intl";
import type { Money } from "@/contract/fields";
import { RECRUITMENT_PRIORITY_MAX, type RecruitmentApplicant } from "@/contract/recrutement";
import { type Form, FormDate, FormMoney, FormRelation, FormSection, FormText, useErpContext } from "@/erp/framework";
import { StarsField } from "@/ui/Stars";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import type { ApplicantFormValues } from "./applicantValues";
import { CvField } from "./CvField";

type ApplicantFieldsProps = { form: Form<ApplicantFormValues>; space: string; applicant?: RecruitmentApplicant };

export function ApplicantFields({ form, space, applicant }: ApplicantFieldsProps) {
  const t = useTranslations("erp.recrutement.form");
  const company = useErpContext(space).data?.company;
  const { expectedSalary, proposedSalary } = applicant ?? {};
  /** An amount is shown in the currency it was written in, a first one in that of the other. */
  const moneyOf = (own?: Money | null, other?: Money | null) => ({
    currency: own?.currency ?? other?.currency ?? company?.currency ?? "USD",
    cdfRate: company?.cdfRate,
  });
  return (
    <>
      <FormText form={form} name="name" kind="words" required />
      <FormSection title={t("application")}>
        <FormRelation form={form} name="jobId" text="job" hint={applicant && ""} kind="job" preload />
        <FormRelation form={form} name="degreeId" text="degree" kind="recruitment-degree" preload />
        <FormRelation form={form} name="sourceId" text="source" kind="utm-source" preload />
        <FormRelation form={form} name="categoryIds" text="tags" kind="applicant-category" multiple create />
        {applicant && (
          <StarsField
            label={t("priority")}
            hint={t("priorityHint")}
            optional
            value={form.values.priority}
            onChange={(value) => form.set("priority", value)}
            starLabel={(count) => t("priorityA11y", { count, max: RECRUITMENT_PRIORITY_MAX })}
            clearHint={t("priorityClear")}
          />
        )}
      </FormSection>
      <FormSection title={t("coordinates")}>
        <FormText form={form} name="phone" />
        <FormText form={form} name="email" />
      </FormSection>
      <FormSection title={t("conditions")}>
        <FormMoney form={form} name="salaryExpected" text="expected" {...moneyOf(expectedSalary, proposedSalary)} />
        {applicant && (
          <FormMoney form={form} name="salaryProposed" text="proposed" {...moneyOf(proposedSalary, expectedSalary)} />
        )}
        <FormDate form={form} name="availability" />
      </FormSection>
      <CvField form={form} stored={applicant?.cv?.name} />
      <T variant="caption" color={colors.mutedForeground}>
        {t("private")}
      </T>
    </>
  );
}
