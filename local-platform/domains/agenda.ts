// Meetings of the space's people.
import {
  type AgendaAnswer,
  type AgendaEvent,
  type AgendaEventDetail,
  agendaAnswerSchema,
  agendaEventCreateSchema,
  agendaRangeQuerySchema,
  type Person,
} from "../../src/contract/agenda";
import { erpListQuerySchema } from "../../src/contract/fields";
import { usersOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { matching } from "../lists";
import type { Space } from "../people";
import { denied } from "../refusals";
import { get, post, type SpaceCall } from "../routes";
import { type Row, table } from "../store";

type Meeting = Row & {
  name: string;
  date: string;
  allDay: boolean;
  startTime: string;
  endTime: string;
  endDate: string;
  location: string;
  description: string;
  organizerId: number;
  answers: Record<number, AgendaAnswer>; // by attendee
};
const meetings = table<Meeting>("meeting");

/** Colleagues are contacts too; here the two ids differ by a thousand. */
export const PARTNERS = 1000;
export const peopleOf = (space: Space): Person[] =>
  usersOf(space).map(({ id, name }) => ({ userId: id, partnerId: PARTNERS + id, name }));
/** Of whoever asks. An account that is no employee has the first number. */
export const ownPartnerId = ({ space, user }: Pick<SpaceCall, "space" | "user">) =>
  PARTNERS + (usersOf(space).find(({ login }) => login === user.login)?.id ?? 0);

const ZONE = "+01:00"; // Kinshasa's
function spanOf({ id, name, date, allDay, startTime, endTime, endDate, location, answers }: Meeting, me: number) {
  const instant = (on: string, time: string) => new Date(`${on}T${time}:00${ZONE}`).toISOString();
  return {
    id,
    name,
    start: instant(date, allDay ? "00:00" : startTime),
    stop: instant(endDate, allDay ? "23:59" : endTime),
    startDate: date,
    stopDate: endDate,
    allDay,
    location: location || null,
    myAnswer: answers[me] ?? null,
  };
}
const listed = (meeting: Meeting, me: number): AgendaEvent => ({
  ...spanOf(meeting, me),
  attendeeCount: Object.keys(meeting.answers).length,
});
function detail(call: SpaceCall, meeting: Meeting): AgendaEventDetail {
  const people = peopleOf(call.space);
  const me = ownPartnerId(call);
  const { name, organizerId, answers, description } = meeting;
  const nameOf = (id: number) => people.find(({ partnerId }) => partnerId === id)?.name ?? "";
  return {
    ...spanOf(meeting, me),
    organizer: nameOf(organizerId) || null,
    videoUrl: name.startsWith("Formation") ? "https://visio.exemple.cd/formation" : null,
    mine: me in answers,
    attendees: Object.entries(answers).map(([id, answer]) => ({
      partnerId: Number(id),
      name: nameOf(Number(id)),
      organizer: Number(id) === organizerId,
      answer,
    })),
    description: description || null,
  };
}

export const agendaDomain: Domain = {
  slug: "agenda",
  routes: [
    get("agenda/events", agendaRangeQuerySchema, ({ from, to, filter }, call): AgendaEvent[] => {
      const me = ownPartnerId(call);
      return meetings(call.space)
        .where(({ date, endDate, answers }) => date <= to && endDate >= from && (filter === "all" || me in answers))
        .map((meeting) => listed(meeting, me));
    }),
    get("agenda/events/:id", null, (_, call) => detail(call, meetings(call.space).get(Number(call.params.id)))),
    post("agenda/events", agendaEventCreateSchema, ({ attendeeIds, ...body }, call) => {
      const me = ownPartnerId(call);
      const invited = Object.fromEntries(attendeeIds.map((id) => [id, "needsAction" as const]));
      const { startTime = "00:00", endTime = "23:59", endDate = body.date, ...rest } = body;
      const times = { startTime, endTime, endDate: rest.allDay ? endDate : rest.date };
      return detail(
        call,
        meetings(call.space).add({ ...rest, ...times, organizerId: me, answers: { ...invited, [me]: "accepted" } }),
      );
    }),
    post("agenda/events/:id/answer", agendaAnswerSchema, ({ answer }, call) => {
      const meeting = meetings(call.space).get(Number(call.params.id));
      const me = ownPartnerId(call);
      if (!(me in meeting.answers)) denied();
      meetings(call.space).change(meeting, { answers: { ...meeting.answers, [me]: answer } });
      return detail(call, meeting);
    }),
    get("agenda/people", erpListQuerySchema, (query, { space }) =>
      matching(peopleOf(space), query, { search: ({ name }) => [name] }),
    ),
  ],
  sample(space, { times, pick, int, chance }) {
    const people = peopleOf(space).map(({ partnerId }) => partnerId);
    const names = [
      "Inventaire du mois",
      "Visite du grossiste",
      "Point caisse",
      "Formation vaccins",
      "Réunion d'équipe",
    ];
    times(40, (index) => {
      const date = day(index - 14 - (index % 3));
      const hour = int(8, 16);
      const allDay = chance(0.15);
      const two = (hours: number) => `${String(hours).padStart(2, "0")}:00`;
      const answers = people
        .filter(() => chance(0.8))
        .map((id) => [id, pick(["accepted", "needsAction", "tentative", "accepted"] as const)] as const);
      meetings(space).add({
        name: pick(names),
        date,
        allDay,
        startTime: two(hour),
        endTime: two(hour + int(1, 2)),
        endDate: allDay && chance(0.5) ? day(index - 12 - (index % 3)) : date,
        location: chance(0.6) ? pick(["Dépôt de Goma", "Boutique", "Clinique du Lac"]) : "",
        description: "",
        organizerId: people[0]!,
        answers: Object.fromEntries(answers),
      });
    });
  },
};
