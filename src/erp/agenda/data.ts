import type { AgendaAnswer, AgendaEvent, AgendaEventDetail } from "@/contract/agenda";
import { addDays } from "@/core/dates";
import { useRecord } from "@/erp/framework";
import { erpRead } from "@/offline/reads";
import type { Tone } from "@/ui/theme";

export const useEvent = () => useRecord<AgendaEventDetail>("event");

export const weekEvents = (space: string, from: string, filter: "mine" | "all") => {
  const to = addDays(from, 6);
  return erpRead<AgendaEvent[]>(space, ["agenda", "events", from, to, filter], "agenda/events", {
    params: { from, to, filter },
  });
};

export const ANSWER_TONES: Record<AgendaAnswer, Tone> = {
  needsAction: "info",
  tentative: "neutral",
  declined: "neutral",
  accepted: "success",
};

type Spanning = Pick<AgendaEvent, "startDate" | "stopDate" | "allDay" | "start">;

/** Those of a day, whole days first. One over several days shows on each. */
export const eventsOn = <Event extends Spanning>(events: Event[], day: string): Event[] =>
  events
    .filter(({ startDate, stopDate }) => startDate <= day && stopDate >= day)
    .sort((a, b) => Number(b.allDay) - Number(a.allDay) || a.start.localeCompare(b.start));
