// Time off: requests and allocations, and those who decide on them.
import {
  type AllocationRecord,
  type LeavePage,
  type LeaveRecord,
  type LeaveSummary,
  leaveAllocationListQuerySchema,
  leaveAllocationRequestSchema,
  leaveCancelInputSchema,
  leaveListQuerySchema,
  leaveRequestInputSchema,
  leaveTeamQuerySchema,
  type TeamAbsences,
} from "../../src/contract/conges";
import { erpListQuerySchema } from "../../src/contract/fields";
import { tellsOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { latest, pageOf } from "../lists";
import { records, verb } from "../records";
import { denied, invalid, refuse, refuseInWords } from "../refusals";
import { get, post, type SpaceCall } from "../routes";
import { departments, workerOf, workers } from "./employes";
import {
  type Allocation,
  allocationRecord,
  allocations,
  balanceOf,
  canApprove,
  canCancel,
  isApprover,
  isMine,
  KINDS,
  kinds,
  type Leave,
  leaveRecord,
  leaves,
  mayDecide,
  objectionTo,
} from "./leaves";

const rules = <T extends LeaveRecord | AllocationRecord>() => ({
  search: ({ employee, type }: T) => [employee.name, type.name],
  sorts: { date_desc: latest(({ dateFrom }: T) => dateFrom) },
});
const tell = tellsOf("leave");
const tellOfAllocation = tellsOf("allocation");
const ownWorker = ({ space, user }: SpaceCall) => workerOf(space, user.login) ?? refuse("employee_missing");
const kindAt = ({ space }: SpaceCall, id: number) =>
  kinds(space).find(id) ?? invalid({ path: "typeId", message: "validation_failed" });

const mustWait = (call: SpaceCall, row: Leave | Allocation) => {
  if (!mayDecide(call, row)) denied();
  if (row.state !== "confirm" && row.state !== "validate1") refuse("leave_not_pending");
  if (!canApprove(call, row)) denied(); // the second approval is the management's
};
const seen = (call: SpaceCall, row: Leave | Allocation) => isMine(call, row) || mayDecide(call, row) || denied();

const leave = records({
  path: "conges/leaves",
  table: leaves,
  query: leaveListQuerySchema,
  label: ({ dateFrom }) => dateFrom,
  state: ({ state }) => state,
  chatter: "leave",
  list: {
    rows: (_, call) =>
      leaves(call.space)
        .where((row) => isMine(call, row))
        .map((row) => leaveRecord(call, row)),
    ...rules<LeaveRecord>(),
    filters: {
      upcoming: ({ dateTo }: LeaveRecord) => dateTo >= day(),
      past: ({ dateTo }: LeaveRecord) => dateTo < day(),
    },
    item: (row: LeaveRecord) => row,
  },
  detail: (row, call) => (seen(call, row), leaveRecord(call, row)),
  verbs: {
    approve: verb(null, null, (row: Leave, _, call) => {
      mustWait(call, row);
      const isFirst = row.state === "confirm" && kinds(call.space).get(row.kindId).isTwofold;
      leaves(call.space).change(row, { state: isFirst ? "validate1" : "validate" });
      tell(call, row, isFirst ? "Première validation donnée" : "Congé validé");
    }),
    refuse: verb(null, null, (row: Leave, _, call) => {
      mustWait(call, row);
      leaves(call.space).change(row, { state: "refuse" });
      tell(call, row, "Congé refusé");
    }),
    cancel: verb(null, leaveCancelInputSchema, (row: Leave, _, call) => {
      if (!isMine(call, row)) denied();
      if (!canCancel(call, row)) refuse("leave_not_cancellable");
      leaves(call.space).remove(row);
      return { outcome: row.state === "draft" || row.state === "confirm" ? "withdrawn" : "cancelled" };
    }),
  },
});

const decide = (state: "validate" | "refuse", told: string) =>
  verb(null, null, (row: Allocation, _, call) => {
    mustWait(call, row);
    allocations(call.space).change(row, { state });
    tellOfAllocation(call, row, told);
  });

const allocation = records({
  path: "conges/allocations",
  table: allocations,
  query: leaveAllocationListQuerySchema,
  label: ({ dateFrom }) => dateFrom,
  state: ({ state }) => state,
  chatter: "allocation",
  list: {
    rows: (_, call) =>
      allocations(call.space)
        .where((row) => isMine(call, row) || canApprove(call, row))
        .map((row) => allocationRecord(call, row)),
    ...rules<AllocationRecord>(),
    filters: { mine: ({ isMine }) => isMine, approvals: ({ canApprove }) => canApprove },
    item: (row: AllocationRecord) => row,
  },
  detail: (row, call) => (seen(call, row), allocationRecord(call, row)),
  verbs: { approve: decide("validate", "Allocation accordée"), refuse: decide("refuse", "Allocation refusée") },
});

const waitingFor = (call: SpaceCall) => leaves(call.space).where((row) => canApprove(call, row));

export const congesDomain: Domain = {
  slug: "conges",
  records: [leave, allocation],
  routes: [
    get("conges/summary", null, (_, call): LeaveSummary => {
      const { space, user } = call;
      const own = workerOf(space, user.login);
      const known = own ? kinds(space).all() : [];
      return {
        employee: own ? { name: own.name } : null,
        isApprover: isApprover(call),
        toApprove: waitingFor(call).length,
        types: known.map((kind) => ({
          id: kind.id,
          name: kind.name,
          requestUnit: kind.unit,
          allowsHalfDay: kind.allowsHalfDay,
          balance: balanceOf(space, kind, own!.id),
        })),
        allocationTypes: known.filter(({ isAllocated }) => isAllocated).map(({ id, name }) => ({ id, name })),
      };
    }),
    get(
      "conges/approvals",
      erpListQuerySchema,
      (query, call): LeavePage =>
        pageOf(
          waitingFor(call).map((row) => leaveRecord(call, row)),
          query,
          rules<LeaveRecord>(),
          (row) => row,
        ),
    ),
    get("conges/team", leaveTeamQuerySchema, ({ start, end }, { space, user }): TeamAbsences => {
      const department = workerOf(space, user.login)?.departmentId;
      const away = leaves(space)
        .where(({ state, dateFrom, dateTo }) => !/draft|refuse/.test(state) && dateFrom <= end && dateTo >= start)
        .map((row) => ({ row, worker: workers(space).get(row.workerId) }))
        .filter(({ worker }) => user.isManager || worker.departmentId === department)
        .sort((a, b) => a.row.dateFrom.localeCompare(b.row.dateFrom) || a.worker.name.localeCompare(b.worker.name));
      return {
        absences: away.map(({ row: { state, dateFrom, dateTo, halfDay }, worker: { id, name, departmentId } }) => ({
          employee: { id, name },
          department: departments(space).find(departmentId)?.name ?? null,
          dateFrom,
          dateTo,
          status: state === "validate" ? "approved" : "pending",
          halfDay,
        })),
      };
    }),
    // Whoever has an employee record may ask: no right of the space is needed.
    post("conges/leaves", leaveRequestInputSchema, ({ typeId, ...body }, call) => {
      const { space } = call;
      const { id: workerId } = ownWorker(call);
      const { allowsHalfDay } = kindAt(call, typeId);
      if (body.halfDay && !allowsHalfDay) refuse("leave_half_day_unavailable");
      const asked = { description: "", ...body, kindId: typeId, workerId };
      const objection = objectionTo(space, asked);
      if (objection) refuseInWords(objection);
      return leaveRecord(call, leaves(space).add({ ...asked, state: "confirm" }));
    }),
    post("conges/allocations", leaveAllocationRequestSchema, ({ typeId, days, description = "" }, call) => {
      const { id: workerId } = ownWorker(call);
      if (!kindAt(call, typeId).isAllocated) invalid({ path: "typeId", message: "validation_failed" });
      const asked = { kindId: typeId, workerId, days, description, dateFrom: day(), state: "confirm" as const };
      return allocationRecord(call, allocations(call.space).add(asked));
    }),
  ],
  setup(space) {
    for (const kind of KINDS) kinds(space).add(kind);
  },
  sample(space, { times, int, pick, chance }) {
    const people = workers(space).all();
    if (!people.length) return;
    const granted = { dateFrom: day(-300), description: "", state: "validate" as const };
    for (const { id: workerId } of people) {
      allocations(space).add({ ...granted, kindId: 1, workerId, days: 26 });
      if (chance(0.4)) allocations(space).add({ ...granted, kindId: 2, workerId, days: int(1, 6) / 2 });
    }
    const reasons = ["", "Mariage d'un proche à Bukavu", "Voyage à Kinshasa", "Rentrée des enfants", "Deuil"];
    times(260, (index) => {
      // Every sixth one is of somebody who signs in, so that their own screens have something of each state.
      const workerId = index % 6 ? pick(people).id : 1 + ((index / 6) % 2);
      const kindId = pick([1, 1, 1, 2, 3, 4]);
      const { allowsHalfDay, isTwofold } = kinds(space).get(kindId);
      const halfDay = allowsHalfDay && chance(0.3);
      const first = int(-240, 60);
      const asked = { kindId, workerId, dateFrom: day(first), dateTo: day(first + (halfDay ? 0 : int(0, 7))), halfDay };
      const states =
        first < 0 ? (["validate", "validate", "refuse"] as const) : (["confirm", "validate", "refuse"] as const);
      const state = isTwofold && first > 0 ? "validate1" : pick(states);
      if (objectionTo(space, asked)) return;
      leaves(space).add({ ...asked, state, period: pick(["am", "pm"]), description: pick(reasons) });
    });
    for (const workerId of [1, 2])
      allocations(space).add({ ...granted, kindId: 1, workerId, days: 8, description: "Reliquat de l'an dernier" });
    times(9, (index) =>
      allocations(space).add({
        kindId: 2,
        workerId: index < 2 ? index + 1 : pick(people).id,
        days: int(1, 6) / 2,
        dateFrom: day(-index),
        description: "Inventaire de fin de mois",
        state: pick(["confirm", "confirm", "refuse"]),
      }),
    );
  },
};
