// Who applies for a job, and how far they got.
import { ERP_UPLOAD_TYPES, type Named } from "../../src/contract/fields";
import {
  type BoardApplicant,
  type EmployeeCreated,
  RECRUITMENT_CV_FIELD,
  type RecruitmentApplicant,
  type RecruitmentBoard,
  type RecruitmentJob,
  recruitmentApplicantSchema,
  recruitmentApplicantUpdateSchema,
  recruitmentBoardQuerySchema,
  recruitmentRefuseSchema,
  recruitmentStageInputSchema,
} from "../../src/contract/recrutement";
import { now } from "../clock";
import type { Domain } from "../domain";
import { latest } from "../lists";
import { moneyIn } from "../money";
import { pdf } from "../pdf";
import type { Space } from "../people";
import { records, verb } from "../records";
import { notFound, refuse, refuseInWords } from "../refusals";
import { FileAnswer, get, type SpaceCall, type Upload } from "../routes";
import { FIRST_NAMES, LAST_NAMES } from "../sample";
import { type Row, table } from "../store";
import { BLANK as BLANK_WORKER, departments, jobs, workers } from "./employes";

type Applicant = Row & {
  name: string;
  jobId: number;
  email: string;
  phone: string;
  degreeId: number;
  sourceId: number;
  categoryIds: number[];
  salaryExpected: number;
  salaryProposed: number;
  availability: string;
  priority: number;
  kanbanState: BoardApplicant["kanbanState"];
  stageId: number;
  reasonId: number; // of the refusal
  isArchived: boolean;
  employeeId: number;
  recruiter: string;
  notes: string;
  appliedAt: string;
  cv?: Upload;
};
const named = (name: string) => table<Row & { name: string }>(name);
export const applicants = table<Applicant>("applicant");
const stages = table<Row & { name: string; isHired: boolean; sendsEmail: boolean }>("recruitment-stage");
/** How many people each job of the space is meant to take in. */
const searches = table<Row & { jobId: number; departmentId: number; wanted: number; published: boolean }>("job-search");
const degrees = named("recruitment-degree");
const sources = named("utm-source");
const tags = named("applicant-category");
const reasons = named("refuse-reason");

const COLUMN_MAX = 20; // cards that travel of one stage

const nameOf = (row?: Named) => (row ? { id: row.id, name: row.name } : null);
export const isHired = (space: Space, { stageId }: Applicant) => stages(space).get(stageId).isHired;
const statusOf = (space: Space, row: Applicant): RecruitmentApplicant["status"] =>
  row.reasonId ? "refused" : row.isArchived ? "archived" : isHired(space, row) ? "hired" : "ongoing";
const onBoard = (space: Space, jobId?: number) =>
  applicants(space).where((row) => !row.reasonId && !row.isArchived && (!jobId || row.jobId === jobId));

function jobOf(space: Space, { jobId, departmentId, wanted, published }: ReturnType<typeof searchOf>): RecruitmentJob {
  const { id, name } = jobs(space).get(jobId);
  const own = onBoard(space, jobId);
  const ongoing = own.filter((row) => !isHired(space, row));
  const department = departments(space).find(departmentId);
  return {
    id,
    name,
    department: department ? { name: department.name } : null,
    openings: Math.max(0, wanted - (own.length - ongoing.length)),
    applications: ongoing.length,
    newApplications: ongoing.filter(({ stageId }) => stageId === 1).length,
    published,
  };
}
const searchOf = (space: Space, id: number) => searches(space).where(({ jobId }) => jobId === id)[0] ?? notFound();

function card(space: Space, row: Applicant): BoardApplicant {
  const { id, name, jobId, appliedAt, phone, email, priority, kanbanState } = row;
  const job = jobs(space).find(jobId);
  return {
    id,
    name,
    job: job ? { name: job.name } : null,
    appliedAt,
    phone: phone || null,
    email: email || null,
    priority,
    kanbanState,
  };
}

function cvOf({ files }: SpaceCall): Pick<Applicant, "cv"> {
  const cv = files[RECRUITMENT_CV_FIELD];
  if (cv && !ERP_UPLOAD_TYPES.includes(cv.type)) refuse("file_type_not_allowed", undefined, 415);
  return cv ? { cv } : {};
}

const BLANK = {
  jobId: 0,
  email: "",
  phone: "",
  degreeId: 0,
  sourceId: 0,
  categoryIds: [],
  salaryExpected: 0,
  salaryProposed: 0,
  availability: "",
  priority: 0,
  kanbanState: "normal" as const,
  stageId: 1,
  reasonId: 0,
  isArchived: false,
  employeeId: 0,
  recruiter: "",
  notes: "",
};

const applicant = records({
  path: "recrutement/applicants",
  table: applicants,
  query: recruitmentBoardQuerySchema,
  label: ({ name }) => name,
  state: (row, space) => statusOf(space, row),
  chatter: "applicant",
  mayEdit: (_, { may }) => may("write"),
  list: { search: ({ name }) => [name], item: (row, { space }) => card(space, row) },
  detail(row, { space, may }): Omit<RecruitmentApplicant, "id" | "writeDate"> {
    const { categoryIds, salaryExpected, salaryProposed, employeeId, cv, recruiter } = row;
    const status = statusOf(space, row);
    const reason = reasons(space).find(row.reasonId);
    return {
      name: row.name,
      job: nameOf(jobs(space).find(row.jobId)),
      email: row.email || null,
      phone: row.phone || null,
      degree: nameOf(degrees(space).find(row.degreeId)),
      source: nameOf(sources(space).find(row.sourceId)),
      tags: tags(space)
        .where(({ id }) => categoryIds.includes(id))
        .map(({ id, name }) => ({ id, name })),
      expectedSalary: salaryExpected ? moneyIn(space, salaryExpected) : null,
      proposedSalary: salaryProposed ? moneyIn(space, salaryProposed) : null,
      availability: row.availability || null,
      priority: row.priority,
      cv: cv ? { name: cv.name, mimeType: cv.type } : null,
      stage: nameOf(stages(space).get(row.stageId)),
      stages: stages(space)
        .all()
        .map(({ id, name, sendsEmail }) => ({ id, name, sendsEmail })),
      status,
      canEdit: may("write"),
      canRefuse: may("write") && status === "ongoing",
      canCreateEmployee: may("write") && status === "hired" && !employeeId,
      employee: nameOf(workers(space).find(employeeId)),
      refuseReason: reason ? { name: reason.name } : null,
      recruiter: recruiter ? { name: recruiter } : null,
      notes: row.notes || null,
      appliedAt: row.appliedAt,
    };
  },
  create: {
    schema: recruitmentApplicantSchema,
    run(body, call) {
      const { space, user } = call;
      const appliedAt = now().toISOString();
      return applicants(space).add({ ...BLANK, ...body, ...cvOf(call), recruiter: user.name, appliedAt });
    },
  },
  update: {
    schema: recruitmentApplicantUpdateSchema,
    run: (row, body, call) => applicants(call.space).change(row, { ...body, ...cvOf(call) }),
  },
  verbs: {
    stage: verb("write", recruitmentStageInputSchema, (row: Applicant, { stageId }, { space }) => {
      if (!["ongoing", "hired"].includes(statusOf(space, row)))
        refuseInWords("Cette candidature est close : rouvrez-la dans Corvane.");
      applicants(space).change(row, { stageId: stages(space).get(stageId).id, kanbanState: "normal" });
    }),
    refuse: verb("write", recruitmentRefuseSchema, (row: Applicant, { reasonId }, { space }) => {
      if (statusOf(space, row) !== "ongoing") refuseInWords("Cette candidature n'est plus en cours.");
      applicants(space).change(row, { reasonId: reasons(space).get(reasonId).id });
    }),
    employee: verb("write", null, (row: Applicant, _, { space }): EmployeeCreated => {
      if (row.employeeId) return { created: false, employeeId: row.employeeId };
      if (statusOf(space, row) !== "hired") refuseInWords("Seul un candidat embauché devient employé.");
      const { name, jobId, phone, email } = row;
      const search = searches(space).where((one) => one.jobId === jobId)[0];
      const { id } = workers(space).add({
        ...BLANK_WORKER,
        name,
        jobId,
        jobTitle: jobs(space).find(jobId)?.name ?? "",
        departmentId: search?.departmentId ?? 0,
        mobilePhone: phone,
        workEmail: email,
      });
      applicants(space).change(row, { employeeId: id });
      return { created: true, employeeId: id };
    }),
  },
});

const choices = (rows: ReturnType<typeof named>) => ({
  rows: (space: Space) => rows(space).all(),
  option: ({ name }: Named) => ({ label: name }),
});

const STAGES = [
  { name: "Nouveau", isHired: false, sendsEmail: false },
  { name: "Premier entretien", isHired: false, sendsEmail: false },
  { name: "Essai en boutique", isHired: false, sendsEmail: true },
  { name: "Proposition de contrat", isHired: false, sendsEmail: false },
  { name: "Contrat signé", isHired: true, sendsEmail: false },
];

export const recrutementDomain: Domain = {
  slug: "recrutement",
  app: "recrutement",
  records: [applicant],
  routes: [
    get("recrutement/jobs", null, (_, { space }) =>
      searches(space)
        .all()
        .map((search) => jobOf(space, search)),
    ),
    get("recrutement/board", recruitmentBoardQuerySchema, ({ job: asked }, { space, may }): RecruitmentBoard => {
      const rows = onBoard(space, asked).sort(latest(({ appliedAt }) => appliedAt));
      const job = asked ? jobOf(space, searchOf(space, asked)) : null;
      return {
        job: job && { id: job.id, name: job.name, openings: job.openings, department: job.department },
        canCreate: may("create"),
        columns: stages(space)
          .all()
          .map(({ id, name, isHired }) => {
            const own = rows.filter(({ stageId }) => stageId === id);
            const shown = own.slice(0, COLUMN_MAX).map((row) => card(space, row));
            return { id, name, count: own.length, hired: isHired, applicants: shown };
          }),
      };
    }),
    get("recrutement/applicants/:id/cv", null, (_, { space, params }) => {
      const { bytes, type } = applicants(space).get(Number(params.id)).cv ?? notFound();
      return new FileAnswer(bytes, type);
    }),
  ],
  lookups: {
    "recruitment-degree": choices(degrees),
    "utm-source": choices(sources),
    "refuse-reason": choices(reasons),
    "applicant-category": { ...choices(tags), create: (name, space) => tags(space).add({ name }) },
  },
  setup(space) {
    for (const stage of STAGES) stages(space).add(stage);
    for (const name of ["Diplôme d'État", "Graduat", "Licence"]) degrees(space).add({ name });
    for (const name of ["Bouche-à-oreille", "Facebook", "Affiche en boutique"]) sources(space).add({ name });
    for (const name of ["Parle swahili", "Permis moto", "Expérience en pharmacie"]) tags(space).add({ name });
    for (const name of ["Profil trop éloigné", "Prétentions trop élevées", "Ne répond plus"])
      reasons(space).add({ name });
  },
  sample(space, { times, int, pick, chance, phone, day }) {
    for (const { id } of jobs(space).all())
      searches(space).add({
        jobId: id,
        departmentId: id === 5 ? 0 : int(1, 3),
        wanted: 3 * id,
        published: id % 2 === 1,
      });
    times(110, (index) => {
      const name = `${pick(FIRST_NAMES)} ${pick(LAST_NAMES)}`;
      const stageId = pick([1, 1, 1, 1, 2, 2, 3, 4, 5]);
      const isRefused = stageId < 5 && chance(0.15);
      applicants(space).add({
        ...BLANK,
        name,
        jobId: chance(0.1) ? 0 : pick([1, 1, 1, 2, 4]), // nobody wants to be an accountant
        phone: chance(0.8) ? phone() : "",
        email: chance(0.5) ? `candidat${index + 1}@exemple.cd` : "",
        degreeId: int(0, 3),
        sourceId: int(0, 3),
        categoryIds: chance(0.4) ? [int(1, 3)] : [],
        salaryExpected: chance(0.5) ? int(10, 60) * 10 : 0,
        salaryProposed: stageId > 3 ? int(10, 50) * 10 : 0,
        availability: chance(0.3) ? day(1, 60) : "",
        priority: chance(0.5) ? int(1, 3) : 0,
        kanbanState: pick(["normal", "normal", "normal", "done", "blocked"] as const),
        stageId,
        reasonId: isRefused ? int(1, 3) : 0,
        isArchived: !isRefused && stageId < 5 && chance(0.05),
        recruiter: pick(space.employees.slice(0, 2)).name,
        notes: chance(0.2) ? "Connaît bien le quartier ; à rappeler après 16 h." : "",
        appliedAt: `${day(-90, -1)}T${int(10, 16)}:${int(10, 59)}:00.000Z`,
        ...(chance(0.4) && {
          cv: { name: `CV ${name}.pdf`, type: "application/pdf", bytes: pdf(name, "Curriculum vitæ") },
        }),
      });
    });
  },
};
