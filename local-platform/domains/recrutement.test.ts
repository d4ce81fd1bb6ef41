import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import type { RecruitmentApplicant, RecruitmentBoard, RecruitmentJob } from "../../src/contract/recrutement";
import { signIn } from "../client";
import { startPlatform } from "../server";

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
let caissier: Awaited<ReturnType<typeof signIn>>;
before(async () => {
  app = await startPlatform(0);
  gerant = await signIn(app.origin, "gerant");
  caissier = await signIn(app.origin, "caissier");
});
after(() => app.close());

const JOB = 3; // nobody applies for it in the sample data
const PATH = "recrutement/applicants";
const apply = async (name: string): Promise<RecruitmentApplicant> =>
  (await gerant("POST", PATH, { name, jobId: JOB, phone: "+243 81 234 5678" })).body;
const jobNow = async (): Promise<RecruitmentJob> =>
  (await gerant("GET", "recrutement/jobs")).body.find(({ id }: RecruitmentJob) => id === JOB);
const boardNow = async (): Promise<RecruitmentBoard> => (await gerant("GET", `recrutement/board?job=${JOB}`)).body;
const counts = async () => (await boardNow()).columns.map(({ count }) => count);

test("an applicant is hired, fills a position, and becomes one employee", async () => {
  const { openings } = await jobNow();
  const { id, stages } = await apply("Nadine Kalala");
  const hiring = stages.at(-1)!.id;
  assert.deepEqual(await counts(), [1, 0, 0, 0, 0]);
  assert.equal((await gerant("POST", `${PATH}/${id}/employee`, {})).body.code, "odoo_user_error");

  const { body: hired } = await gerant("POST", `${PATH}/${id}/stage`, { stageId: hiring });
  assert.deepEqual([hired.status, hired.canCreateEmployee, hired.canRefuse], ["hired", true, false]);
  assert.deepEqual(await counts(), [0, 0, 0, 0, 1]);
  assert.equal((await jobNow()).openings, openings - 1);

  const { body: first } = await gerant("POST", `${PATH}/${id}/employee`, {});
  const { body: second } = await gerant("POST", `${PATH}/${id}/employee`, {});
  assert.deepEqual([first.created, second], [true, { created: false, employeeId: first.employeeId }]);
  assert.equal((await gerant("GET", `employes/employees/${first.employeeId}`)).body.name, "Nadine Kalala");
});

test("a refused applicant leaves the board and moves no more", async () => {
  const before = await counts();
  const { id } = await apply("Olivier Ngoy");
  assert.equal((await gerant("POST", `${PATH}/${id}/refuse`, {})).body.details[0].message, "refuse_reason_required");
  const { body: refused } = await gerant("POST", `${PATH}/${id}/refuse`, { reasonId: 1 });
  assert.deepEqual([refused.status, refused.refuseReason.name], ["refused", "Profil trop éloigné"]);
  assert.deepEqual(await counts(), before);
  assert.equal((await gerant("POST", `${PATH}/${id}/stage`, { stageId: 2 })).body.code, "odoo_user_error");
});

test("who may not write sees the applicant without a write date, and changes nothing", async () => {
  const { id, writeDate } = await apply("Lydie Bahati");
  const { body: seen } = await caissier("GET", `${PATH}/${id}`);
  assert.deepEqual([seen.canEdit, seen.writeDate], [false, null]);
  const change = { name: "Lydie B.", writeDate };
  assert.equal((await caissier("PATCH", `${PATH}/${id}`, change)).body.code, "odoo_access_denied");
  assert.equal((await gerant("PATCH", `${PATH}/${id}`, change)).body.name, "Lydie B.");
  assert.equal((await gerant("PATCH", `${PATH}/${id}`, change)).body.code, "erp_record_changed");
});
