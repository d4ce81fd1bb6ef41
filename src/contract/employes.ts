// The people who work in a space, and their contracts.
import { z } from "zod";
import {
  erpListQuery,
  fromTexts,
  id,
  ids,
  type ListPage,
  type Money,
  type Named,
  realDay,
  relation,
  text,
  withWriteDate,
} from "./fields";

export const EMPLOYEES_CONTRACT_STATES = ["draft", "open", "close", "cancel"] as const;
export type ContractState = (typeof EMPLOYEES_CONTRACT_STATES)[number];
export const EMPLOYEES_PHOTO_FIELD = "photo";
export const EMPLOYEES_PAYROLL_FILTERS = ["open", "all"] as const;

export const employeesListQuerySchema = erpListQuery(["all"], ["name"], { department: id.optional() });
export const employeesPayrollQuerySchema = erpListQuery(EMPLOYEES_PAYROLL_FILTERS, ["name"]);

const REFUSED = "validation_failed";
const checked = (max: number, code: string, rule: RegExp, kind: "email" | "phone") =>
  text(max, 0, REFUSED)
    .refine((given) => !given || rule.test(given), code)
    .meta({ max, kind })
    .optional();
const phone = checked(32, "phone_invalid", /^[+\d][\d\s().-]*$/, "phone");
const email = checked(240, "email_invalid", /^[^\s@]+@[^\s@]+\.[^\s@]+$/, "email");
const employee = z.object({
  name: text(120, 1, "name_required"),
  jobId: relation.optional(),
  jobTitle: text(120).optional(),
  departmentId: relation.optional(),
  parentId: relation.optional(), // the manager
  workPhone: phone,
  mobilePhone: phone,
  workEmail: email,
  workLocationId: relation.optional(),
  categoryIds: ids(30).optional(),
});
export const employeesEmployeeSchema = fromTexts(employee);
export const employeesEmployeeUpdateSchema = fromTexts(withWriteDate(employee));
export const employeesDepartureSchema = z.object({ date: realDay, reasonId: id.optional() });

// Answers

export type EmployeeListItem = {
  id: number;
  name: string;
  jobTitle: string | null;
  department: { name: string } | null;
  hasPhoto: boolean;
  photoVersion?: string | null;
  isMe: boolean;
  phone?: string | null;
  workEmail?: string | null;
};
export type EmployeePage = ListPage<EmployeeListItem> & { canCreate: boolean };
export type Department = Named & { count: number };
export type PayrollContract = {
  reference: string;
  state: ContractState;
  dateStart: string | null;
  dateEnd: string | null;
  contractType: string | null;
  schedule: string | null;
  wage: Money;
};
export type EmployeeRecord = EmployeeListItem & {
  department: Named | null;
  mobilePhone: string | null;
  workPhone: string | null;
  workLocation: Named | null;
  job: Named | null;
  manager: Named | null;
  coach: Named | null;
  company: string | null;
  tags?: Named[];
  reports: Named[];
  payroll?: { contract: PayrollContract | null } | null; // absent: not for this person's eyes
  canEdit: boolean;
  writeDate: string;
};
export type PayrollItem = {
  id: number;
  employee: Named;
  reference: string;
  dateStart: string | null;
  wage: Money;
  state: ContractState;
};
export type PayrollPage = ListPage<PayrollItem> & { monthly: Money[]; running: number };
