import type { TimesheetEntry } from "@/contract/feuilles-de-temps";
import { daysOf, withWaiting } from "./waitingEntries";

const PATH = "/erp/kivu/feuilles-de-temps/entries";
const names = {
  unknown: "Projet",
  projects: [{ id: 2, name: "Goma", customer: null, tasks: [{ id: 5, name: "Peinture" }] }],
};
const anEntry = (entry: Partial<TimesheetEntry> = {}): TimesheetEntry => ({
  id: 7,
  date: "2025-03-03",
  project: { id: 1, name: "Inventaire" },
  task: { id: 3, name: "Tri" },
  hours: 2,
  description: "Rayon A",
  locked: false,
  ...entry,
});
type Write = Parameters<typeof withWaiting>[1][number];
const shown = (method: string, path: string, body?: object, more: Partial<Write> = {}) =>
  withWaiting([anEntry()], [{ method, path, body, phase: "waiting", ...more }], PATH, names).map(
    ({ id, project, task, hours, waits }) => [id, project.name, task?.name, hours, waits].join(" "),
  );

test.each([
  [
    "POST",
    PATH,
    { date: "2025-03-03", projectId: 2, taskId: 5, hours: 1 },
    ["7 Inventaire Tri 2 ", "-2 Goma Peinture 1 create"],
  ],
  [
    "POST",
    PATH,
    { date: "2025-03-03", projectId: 9, taskId: null, hours: 1 },
    ["7 Inventaire Tri 2 ", "-2 Projet  1 create"],
  ],
  ["PATCH", `${PATH}/7`, { projectId: 2, taskId: null, hours: 4 }, ["7 Goma  4 update"]],
  ["PATCH", `${PATH}/7`, { hours: 4 }, ["7 Inventaire Tri 4 update"]],
  ["PATCH", `${PATH}/71`, { hours: 4 }, ["7 Inventaire Tri 2 "]],
  [
    "PATCH", // moved here from a day of another week
    `${PATH}/71`,
    { date: "2025-03-04", projectId: 2, taskId: 5, hours: 4 },
    ["7 Inventaire Tri 2 ", "71 Goma Peinture 4 update"],
  ],
  ["DELETE", `${PATH}/7`, undefined, ["7 Inventaire Tri 2 delete"]],
  ["POST", PATH.replace("kivu", "goma"), { hours: 1 }, ["7 Inventaire Tri 2 "]],
] as const)("%s %s with %j waits: what the week shows", (method, path, body, expected) => {
  expect(shown(method, path, body)).toEqual(expected);
});

test.each<[string, object | undefined, Partial<Write>, string[]]>([
  ["POST", { date: "2025-03-03", projectId: 2, hours: 1 }, { made: 9 }, ["7 Inventaire Tri 2 ", "9 Goma  1 "]],
  ["PATCH", { hours: 2.5 }, {}, ["7 Inventaire Tri 2.5 "]],
  ["DELETE", undefined, {}, []],
])("%s of %j that the space has, and the week doesn't: it is drawn as read", (method, body, more, expected) => {
  expect(shown(method, method === "POST" ? PATH : `${PATH}/7`, body, { phase: "sent", ...more })).toEqual(expected);
});

test("a day counts what waits, and no longer what is being removed", () => {
  const entries = [
    anEntry({ hours: 0.1 }),
    { ...anEntry({ hours: 0.2 }), waits: "create" as const },
    { ...anEntry({ date: "2025-03-04" }), waits: "delete" as const },
  ];
  expect(daysOf(["2025-03-03", "2025-03-04"], entries)).toEqual([
    { date: "2025-03-03", hours: 0.3, waits: true },
    { date: "2025-03-04", hours: 0, waits: false },
  ]);
});
