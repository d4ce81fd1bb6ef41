// Job positions, and the people who apply for them.
import { z } from "zod";
import {
  amount,
  emptyOr,
  fromTexts,
  id,
  ids,
  type Money,
  type Named,
  realDay,
  relation,
  text,
  withWriteDate,
} from "./fields";

export const RECRUITMENT_CV_FIELD = "cv";
export const RECRUITMENT_PRIORITY_MAX = 3; // stars

const REFUSED = "validation_failed";
const NO_REASON = "refuse_reason_required";
const reach = (max: number, code: string, rule: RegExp, kind: "email" | "phone") =>
  text(max, 0, REFUSED)
    .refine((given) => !given || rule.test(given), code)
    .meta({ max, kind })
    .optional();
const salary = amount(1e9).meta({ blank: 0 }).optional();

export const recruitmentBoardQuerySchema = fromTexts(z.object({ job: id.optional() }));
export const recruitmentStageInputSchema = fromTexts(z.object({ stageId: id }));
export const recruitmentRefuseSchema = z.object({
  reasonId: z.number(NO_REASON).int(NO_REASON).positive(NO_REASON),
});

const applicant = z.object({
  name: text(120, 1, "name_required", REFUSED),
  jobId: relation.optional(), // 0: whatever there is
  email: reach(240, "email_invalid", /^[^\s@]+@[^\s@]+\.[^\s@]+$/, "email"),
  phone: reach(32, "phone_invalid", /^[+\d][\d\s().-]*$/, "phone"),
  degreeId: relation.optional(),
  sourceId: relation.optional(),
  categoryIds: ids(30).optional(),
  salaryExpected: salary,
  availability: emptyOr(REFUSED, (given) => realDay.safeParse(given).success)
    .meta({ blank: "" })
    .optional(),
});
const edited = applicant.extend({
  priority: z.number().int().min(0, REFUSED).max(RECRUITMENT_PRIORITY_MAX, REFUSED).optional(),
  salaryProposed: salary,
});
export const recruitmentApplicantSchema = fromTexts(applicant);
export const recruitmentApplicantEditSchema = fromTexts(edited);
export const recruitmentApplicantUpdateSchema = fromTexts(withWriteDate(edited));

// Answers

export type RecruitmentJob = Named & {
  department: { name: string } | null;
  openings: number;
  applications: number; // ongoing
  newApplications: number;
  published: boolean;
};
export type BoardApplicant = Named & {
  job: { name: string } | null;
  appliedAt: string;
  phone: string | null;
  email: string | null;
  priority: number;
  kanbanState: "normal" | "done" | "blocked";
};
/** `applicants`: the first of `count`. */
export type RecruitmentColumn = Named & { count: number; hired: boolean; applicants: BoardApplicant[] };
export type RecruitmentBoard = {
  job: (Named & Pick<RecruitmentJob, "openings" | "department">) | null; // none on the board of all
  canCreate: boolean;
  columns: RecruitmentColumn[];
};

export type ApplicantStage = Named & { sendsEmail: boolean };
export type RecruitmentApplicant = Named & {
  job: Named | null;
  email: string | null;
  phone: string | null;
  degree: Named | null;
  source: Named | null;
  tags: Named[] | null;
  expectedSalary: Money | null;
  proposedSalary: Money | null;
  availability: string | null;
  priority: number;
  writeDate: string;
  cv: { name: string; mimeType: string } | null;
  stage: Named | null;
  stages: ApplicantStage[];
  status: "ongoing" | "hired" | "refused" | "archived";
  canEdit: boolean;
  canRefuse: boolean;
  canCreateEmployee: boolean;
  employee: Named | null;
  refuseReason: { name: string } | null;
  recruiter: { name: string } | null;
  notes: string | null;
  appliedAt: string;
};
export type EmployeeCreated = { created: boolean; employeeId: number }; // not created: there was one already
