// Who works in the space, and on what terms.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import {
  type Department,
  EMPLOYEES_PHOTO_FIELD,
  type EmployeeListItem,
  type EmployeePage,
  type EmployeeRecord,
  employeesDepartureSchema,
  employeesEmployeeSchema,
  employeesEmployeeUpdateSchema,
  employeesListQuerySchema,
  employeesPayrollQuerySchema,
  type PayrollContract,
  type PayrollItem,
  type PayrollPage,
} from "../../src/contract/employes";
import type { Named } from "../../src/contract/fields";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by, pageOf } from "../lists";
import { moneyIn, sum } from "../money";
import type { Space } from "../people";
import { denied, notFound, refuse } from "../refusals";
import { FileAnswer, get, patch, pictureQuery, post, type SpaceCall, type Upload } from "../routes";
import { CITIES, FIRST_NAMES, LAST_NAMES } from "../sample";
import { type Row, table } from "../store";

export type Worker = Row & {
  name: string;
  jobId: number;
  jobTitle: string;
  departmentId: number;
  parentId: number;
  workLocationId: number;
  categoryIds: number[];
  mobilePhone: string;
  workPhone: string;
  workEmail: string;
  photo?: Upload;
  login: string | null; // of those who use the space themselves
  leftOn: string | null;
  contract: (Omit<PayrollContract, "wage"> & { wage: number }) | null;
};
export const workers = table<Worker>("employee");
const named = (name: string) => table<Row & { name: string }>(name);
export const departments = named("department");
export const jobs = named("job");
const locations = named("work-location");
const tags = named("employee-tag");
const reasons = named("departure-reason");

const nameOf = (row?: Named) => (row ? { id: row.id, name: row.name } : null);
const present = (space: Space) => workers(space).where(({ leftOn }) => !leftOn);
export const workerOf = (space: Space, login: string) => present(space).find((one) => one.login === login);

const listed =
  ({ space, user }: SpaceCall) =>
  (worker: Worker): EmployeeListItem => {
    const { id, name, jobTitle, departmentId, photo, login, mobilePhone, workPhone, workEmail, writeDate } = worker;
    return {
      id,
      name,
      jobTitle: jobTitle || null,
      department: nameOf(departments(space).find(departmentId)),
      hasPhoto: !!photo,
      photoVersion: photo ? writeDate.replace(/\D/g, "") : null,
      isMe: login === user.login,
      phone: mobilePhone || workPhone || null,
      workEmail: workEmail || null,
    };
  };

function record(call: SpaceCall, worker: Worker): EmployeeRecord {
  const { space, user, may } = call;
  const { id, jobId, parentId, workLocationId, categoryIds, contract, writeDate } = worker;
  const manager = nameOf(workers(space).find(parentId));
  return {
    ...listed(call)(worker),
    department: nameOf(departments(space).find(worker.departmentId)),
    mobilePhone: worker.mobilePhone || null,
    workPhone: worker.workPhone || null,
    job: nameOf(jobs(space).find(jobId)),
    workLocation: nameOf(locations(space).find(workLocationId)),
    manager,
    coach: manager,
    company: space.companyName,
    tags: tags(space)
      .where((tag) => categoryIds.includes(tag.id))
      .map(({ id, name }) => ({ id, name })),
    reports: present(space)
      .filter((one) => one.parentId === id)
      .map(({ id, name }) => ({ id, name })),
    ...(user.isManager && {
      payroll: { contract: contract && { ...contract, wage: moneyIn(space, contract.wage) } },
    }),
    canEdit: may("write"),
    writeDate,
  };
}

const workerAt = ({ space, params }: SpaceCall) => workers(space).get(Number(params.id));
const photoOf = ({ files }: SpaceCall) => {
  const photo = files[EMPLOYEES_PHOTO_FIELD];
  return photo ? { photo } : {};
};
export const BLANK = {
  jobId: 0,
  jobTitle: "",
  departmentId: 0,
  parentId: 0,
  workLocationId: 0,
  categoryIds: [],
  mobilePhone: "",
  workPhone: "",
  workEmail: "",
  login: null,
  leftOn: null,
  contract: null,
};

const choices = (rows: ReturnType<typeof named>) => ({
  rows: (space: Space) => rows(space).all(),
  option: ({ name }: Named) => ({ label: name }),
});

export const employesDomain: Domain = {
  slug: "employes",
  app: "employes",
  routes: [
    get("employes/employees", employeesListQuerySchema, ({ department, ...query }, call): EmployeePage => {
      const own = present(call.space).filter(({ departmentId }) => !department || departmentId === department);
      const rules = {
        search: ({ name, jobTitle, workEmail }: Worker) => [name, jobTitle, workEmail],
        sorts: { name: by(({ name }: Worker) => name) },
      };
      return { ...pageOf(own, query, rules, listed(call)), canCreate: call.may("create") };
    }),
    get("employes/employees/:id", null, (_, call) => record(call, workerAt(call))),
    post(
      "employes/employees",
      employeesEmployeeSchema,
      (body, call) => record(call, workers(call.space).add({ ...BLANK, ...body, ...photoOf(call) })),
      { right: "create" },
    ),
    patch(
      "employes/employees/:id",
      employeesEmployeeUpdateSchema,
      ({ writeDate, ...body }, call) => {
        const worker = workerAt(call);
        if (writeDate !== worker.writeDate) refuse("erp_record_changed");
        workers(call.space).change(worker, { ...body, ...photoOf(call) });
        return record(call, worker);
      },
      { right: "write" },
    ),
    post(
      "employes/employees/:id/departure",
      employeesDepartureSchema,
      ({ date }, call) => void workers(call.space).change(workerAt(call), { leftOn: date }),
      { right: "write" },
    ),
    get("employes/departments", null, (_, { space }): Department[] =>
      departments(space)
        .all()
        .map(({ id, name }) => ({
          id,
          name,
          count: present(space).filter(({ departmentId }) => departmentId === id).length,
        })),
    ),
    get("employes/departure-reasons", null, (_, { space }) =>
      reasons(space)
        .all()
        .map(({ id, name }) => ({ id, name })),
    ),
    get("employes/payroll", employeesPayrollQuerySchema, (query, { space, user }): PayrollPage => {
      if (!user.isManager) denied();
      const employed = present(space).filter(({ contract }) => contract);
      const running = employed.filter(({ contract }) => contract?.state === "open");
      const item = ({ id, name, contract }: Worker): PayrollItem => ({
        id,
        employee: { id, name },
        reference: contract!.reference,
        dateStart: contract!.dateStart,
        wage: moneyIn(space, contract!.wage),
        state: contract!.state,
      });
      const rules = {
        search: ({ name, contract }: Worker) => [name, contract?.reference],
        filters: { open: ({ contract }: Worker) => contract?.state === "open" },
        sorts: { name: by(({ name }: Worker) => name) },
      };
      const total = moneyIn(
        space,
        sum(running, ({ contract }) => contract!.wage),
      );
      return { ...pageOf(employed, query, rules, item), monthly: [total], running: running.length };
    }),
    get("images/hr.employee/:id", pictureQuery, (_, call) => {
      const { bytes, type } = workerAt(call).photo ?? notFound();
      return new FileAnswer(bytes, type);
    }),
  ],
  lookups: {
    department: choices(departments),
    job: choices(jobs),
    "work-location": choices(locations),
    employee: { rows: present, option: ({ name, jobTitle }: Worker) => ({ label: name, detail: jobTitle || null }) },
    "employee-category": { ...choices(tags), create: (name, space) => tags(space).add({ name }) },
  },
  setup(space) {
    for (const name of ["Vente", "Stock", "Administration"]) departments(space).add({ name });
    for (const name of ["Caissier", "Magasinier", "Gérant", "Livreur", "Comptable"]) jobs(space).add({ name });
    for (const name of CITIES.slice(0, 2)) locations(space).add({ name: `Boutique de ${name}` });
    for (const name of ["Permis B", "Secouriste"]) tags(space).add({ name });
    for (const name of ["Démission", "Fin de contrat", "Licenciement"]) reasons(space).add({ name });
  },
  sample(space, { times, int, pick, chance, phone, day: between }) {
    const photo = {
      name: "photo.png",
      type: "image/png",
      bytes: readFileSync(join(__dirname, "../../assets/icon.png")),
    };
    const known = space.employees.filter(({ refusedAs }) => refusedAs !== "account_not_allowed");
    times(38, (index) => {
      const user = known[index];
      const jobId = index === 0 ? 3 : int(1, 5);
      workers(space).add({
        ...BLANK,
        name: user?.name ?? `${pick(FIRST_NAMES)} ${pick(LAST_NAMES)}`,
        login: user?.login ?? null,
        jobId,
        jobTitle: jobs(space).get(jobId).name,
        departmentId: int(1, 3),
        parentId: index === 0 ? 0 : int(1, Math.min(index, 3)),
        workLocationId: int(1, 2),
        mobilePhone: chance(0.9) ? phone() : "",
        workEmail: chance(0.5) ? `employe${index + 1}@exemple.cd` : "",
        ...(index % 9 === 1 && { photo }),
        contract: {
          reference: `CT-${String(index + 1).padStart(3, "0")}`,
          state: chance(0.85) ? "open" : pick(["draft", "close"] as const),
          dateStart: between(-900, -30),
          dateEnd: chance(0.2) ? day(200) : null,
          contractType: pick(["CDI", "CDD"]),
          schedule: "45 heures par semaine",
          wage: int(12, 60) * 10,
        },
      });
    });
  },
};
