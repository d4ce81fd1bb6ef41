import { useQuery } from "@tanstack/react-query";
import {
  type ContractState,
  type Department,
  EMPLOYEES_PAYROLL_FILTERS,
  type EmployeeListItem,
  type EmployeePage,
  type EmployeeRecord,
  type PayrollItem,
  type PayrollPage,
} from "@/contract/employes";
import type { Named } from "@/contract/fields";
import { apiImage, type ListSource, useApiToken, useRecord } from "@/erp/framework";
import { erpRead } from "@/offline/reads";
import type { Tone } from "@/ui/theme";

const SELDOM = 600_000; // milliseconds that the small tables stay fresh

export const useEmployee = () => useRecord<EmployeeRecord>("employee");

export const employeeList = (space: string, department?: string): ListSource<EmployeeListItem, EmployeePage> => ({
  key: ["erp", space, "employes", "list"],
  path: `/erp/${space}/employes/employees`,
  params: { department },
});
export const departments = (space: string) =>
  erpRead<Department[]>(space, ["employes", "departments"], "employes/departments", { fresh: SELDOM });
export const useDepartureReasons = (space: string, when: boolean) =>
  useQuery(
    erpRead<Named[]>(space, ["employes", "departure-reasons"], "employes/departure-reasons", { fresh: SELDOM, when }),
  );

/** The wages of all are never written to the phone. */
export const payrollList = (space: string): ListSource<PayrollItem, PayrollPage> => ({
  key: ["erp", space, "employes", "payroll"],
  path: `/erp/${space}/employes/payroll`,
  filters: EMPLOYEES_PAYROLL_FILTERS,
  filterIn: false,
  persist: false,
});

export const CONTRACT_TONES: Record<ContractState, Tone> = {
  draft: "neutral",
  open: "success",
  close: "neutral",
  cancel: "neutral",
};

type Pictured = Pick<EmployeeListItem, "id" | "hasPhoto" | "photoVersion">;

/** The photo of an employee, for an image view: nothing until the session is known. */
export function useEmployeePhoto(space: string) {
  const token = useApiToken();
  return ({ id, hasPhoto, photoVersion }: Pictured, size = 128) => {
    const version = photoVersion ? `&v=${photoVersion}` : "";
    return hasPhoto ? apiImage(`/erp/${space}/images/hr.employee/${id}?size=${size}${version}`, token) : null;
  };
}
