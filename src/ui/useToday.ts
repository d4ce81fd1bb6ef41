import { todayIso } from "@/core/dates";
import { useClock } from "./useNow";

const MINUTE = 60_000; // milliseconds

/** The space's day, on a screen that stays open past midnight too. */
export const useToday = (): string => useClock(todayIso, MINUTE);
