import type { RecruitmentApplicant, RecruitmentBoard, RecruitmentJob } from "@/contract/recrutement";
import { useRecord } from "@/erp/framework";
import { erpRead } from "@/offline/reads";

export const useApplicant = () => useRecord<RecruitmentApplicant>("applicant");

export const jobList = (space: string) => erpRead<RecruitmentJob[]>(space, ["recrutement", "jobs"], "recrutement/jobs");

/** The stages with their applicants: of one job, or of all of them. */
export const applicantBoard = (space: string, job?: number) =>
  erpRead<RecruitmentBoard>(space, ["recrutement", "board", job ?? "all"], "recrutement/board", {
    params: { job },
  });

export const applicantsOn = ({ columns }: RecruitmentBoard): number =>
  columns.reduce((total, { count }) => total + count, 0);
