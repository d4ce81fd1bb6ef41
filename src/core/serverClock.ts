import { createServerClock } from "./createServerClock";
import { localStore } from "./localStore";

export const serverTimeOf = (headers: Headers): number => Date.parse(headers.get("date") ?? "");

/** The app's one clock of the platform's time. */
export const { noteServerTime, clockRead, clockNow, __resetClock } = createServerClock({
  store: localStore,
  now: () => Date.now(),
});
