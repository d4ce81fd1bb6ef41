import type { CaisseConfig } from "@/contract/caisse";
import { realDay } from "@/contract/fields";

/** The day that an address asks for; today for none, for one to come, and for what is no day. */
export const dayShown = (given: unknown, today: string): string => {
  const day = realDay.safeParse(given);
  return day.success && day.data <= today ? day.data : today;
};

/** The register that an address asks for, else one that is open. */
export const registerShown = (registers: CaisseConfig[], given: number): CaisseConfig | undefined =>
  registers.find(({ id }) => id === given) ??
  registers.find(({ session }) => session?.state === "opened") ??
  registers[0];
