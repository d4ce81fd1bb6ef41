// What the rules of time off rest on: its kinds, who took what, what is left, and who decides.
import type {
  AllocationRecord,
  AllocationState,
  LeaveBalance,
  LeaveRecord,
  LeaveState,
} from "../../src/contract/conges";
import { day } from "../clock";
import { sum } from "../money";
import type { Space } from "../people";
import type { SpaceCall } from "../routes";
import { type Row, table } from "../store";
import { type Worker, workerOf, workers } from "./employes";

type LeaveKind = Row & {
  name: string;
  unit: "day" | "hour";
  allowsHalfDay: boolean;
  isAllocated: boolean; // taken from days that were granted
  isTwofold: boolean; // the manager approves, then the space's management
};
export type Leave = Row & {
  kindId: number;
  workerId: number;
  state: LeaveState;
  dateFrom: string;
  dateTo: string;
  halfDay: boolean;
  period: "am" | "pm";
  description: string;
};
export type Allocation = Row & {
  kindId: number;
  workerId: number;
  state: AllocationState;
  days: number;
  dateFrom: string;
  description: string;
};
export const kinds = table<LeaveKind>("leave-kind");
export const leaves = table<Leave>("leave");
export const allocations = table<Allocation>("leave-allocation");

export const KINDS: Omit<LeaveKind, keyof Row>[] = [
  { name: "Congés payés", unit: "day", allowsHalfDay: true, isAllocated: true, isTwofold: false },
  { name: "Récupération", unit: "hour", allowsHalfDay: true, isAllocated: true, isTwofold: false },
  { name: "Maladie", unit: "day", allowsHalfDay: false, isAllocated: false, isTwofold: false },
  { name: "Congé de circonstance", unit: "day", allowsHalfDay: false, isAllocated: false, isTwofold: true },
];

const HOURS = 8; // of a working day
const HOLIDAYS = ["01-01", "01-04", "01-16", "01-17", "05-01", "05-17", "06-30", "08-01", "12-25"];

/** Days from Monday to Friday that are no public holiday. */
export function daysOf({ dateFrom, dateTo, halfDay }: Pick<Leave, "dateFrom" | "dateTo" | "halfDay">): number {
  let count = 0;
  for (let at = new Date(dateFrom); at <= new Date(dateTo); at.setUTCDate(at.getUTCDate() + 1))
    if (at.getUTCDay() % 6 && !HOLIDAYS.includes(at.toISOString().slice(5, 10))) count += 1;
  return halfDay ? count / 2 : count;
}

export function balanceOf(space: Space, { id, unit, isAllocated }: LeaveKind, workerId: number): LeaveBalance | null {
  if (!isAllocated) return null;
  const factor = unit === "hour" ? HOURS : 1;
  const own = <T extends Allocation | Leave>(rows: T[], ...states: string[]) =>
    rows.filter((row) => row.kindId === id && row.workerId === workerId && states.includes(row.state));
  const allocated = factor * sum(own(allocations(space).all(), "validate"), ({ days }) => days);
  const taken = factor * sum(own(leaves(space).all(), "validate"), daysOf);
  const requested = factor * sum(own(leaves(space).all(), "confirm", "validate1"), daysOf);
  return { unit, allocated, taken, requested, available: allocated - taken - requested };
}

type Asked = Pick<Leave, "kindId" | "workerId" | "dateFrom" | "dateTo" | "halfDay">;
/** What the space has against a request, in its own words. */
export function objectionTo(space: Space, asked: Asked): string | undefined {
  const { kindId, workerId, dateFrom, dateTo } = asked;
  const days = daysOf(asked);
  const kind = kinds(space).get(kindId);
  if (!days) return "Aucun jour ouvré sur cette période.";
  const isTaken = leaves(space).where(
    (leave) =>
      leave.workerId === workerId && leave.state !== "refuse" && leave.dateFrom <= dateTo && leave.dateTo >= dateFrom,
  ).length;
  if (isTaken) return "Vous avez déjà un congé sur cette période.";
  const balance = balanceOf(space, kind, workerId);
  const needed = kind.unit === "hour" ? days * HOURS : days;
  return balance && balance.available < needed ? `Il ne vous reste pas assez de « ${kind.name} ».` : undefined;
}

const isOver = ({ id }: Worker, { parentId }: Worker) => parentId === id;
export const isApprover = ({ space, user }: SpaceCall) => {
  const own = workerOf(space, user.login);
  return !!user.isManager || (!!own && workers(space).where((one) => isOver(own, one)).length > 0);
};
/** Nobody decides on what is their own. */
export function mayDecide({ space, user }: SpaceCall, { workerId }: Leave | Allocation): boolean {
  const own = workerOf(space, user.login);
  if (own?.id === workerId) return false;
  return !!user.isManager || (!!own && isOver(own, workers(space).get(workerId)));
}
export const isMine = ({ space, user }: SpaceCall, { workerId }: Leave | Allocation) =>
  workerOf(space, user.login)?.id === workerId;

export const canApprove = (call: SpaceCall, row: Leave | Allocation) =>
  row.state === "confirm"
    ? mayDecide(call, row)
    : row.state === "validate1" && !!call.user.isManager && mayDecide(call, row);
export const canCancel = (call: SpaceCall, leave: Leave) => {
  const { state, dateFrom } = leave;
  return isMine(call, leave) && state !== "refuse" && (state === "draft" || state === "confirm" || dateFrom > day());
};

const namesOf = (space: Space, { kindId, workerId }: Leave | Allocation) => {
  const { id, name } = kinds(space).get(kindId);
  return { type: { id, name }, employee: { name: workers(space).get(workerId).name } };
};

export function leaveRecord(call: SpaceCall, leave: Leave): LeaveRecord {
  const { id, state, dateFrom, dateTo, halfDay, period, description, kindId } = leave;
  const { unit, isTwofold } = kinds(call.space).get(kindId);
  const days = daysOf(leave);
  const hours = days * HOURS;
  const count = unit === "hour" ? hours : days;
  const word = unit === "hour" ? "heure" : "jour";
  return {
    ...namesOf(call.space, leave),
    id,
    state,
    dateFrom,
    dateTo,
    halfDay,
    period,
    days,
    hours,
    durationLabel: `${count.toLocaleString("fr")} ${word}${count < 2 ? "" : "s"}`,
    description,
    needsSecondApproval: isTwofold && state !== "validate1",
    isMine: isMine(call, leave),
    canApprove: canApprove(call, leave),
    canCancel: canCancel(call, leave),
  };
}

export const allocationRecord = (call: SpaceCall, row: Allocation): AllocationRecord => ({
  ...namesOf(call.space, row),
  id: row.id,
  state: row.state,
  days: row.days,
  dateFrom: row.dateFrom,
  dateTo: null,
  description: row.description,
  isMine: isMine(call, row),
  canApprove: canApprove(call, row),
});
