import { incidentReplySchema, reportIncidentSchema } from "./incidents";
import { appRequestSchema, specificRequestSchema } from "./requests";

const letters = (count: number) => "a".repeat(count);
const file = "5face000-0000-4000-8000-000000000001";
const codes = (schema: typeof reportIncidentSchema | typeof specificRequestSchema, body: object) =>
  schema.safeParse(body).error?.issues.map(({ path, message }) => `${String(path[0])} ${message}`) ?? [];

test("an incident says enough, and not too much", () => {
  const check = (title: string, body: string, files = 0) =>
    codes(reportIncidentSchema, { title, body, attachments: Array(files).fill(file) });
  expect(check("  panne  ", letters(10))).toEqual([]);
  expect(check("  pan  ", letters(4001))).toEqual(["title title_too_short", "body message_too_long"]);
  expect(check("panne", letters(9))).toEqual(["body problem_too_short"]);
  expect(check("panne", letters(10), 7)).toEqual(["attachments too_many_attachments"]);
  expect(incidentReplySchema.safeParse({ body: "  " }).error?.issues[0]).toMatchObject({
    path: ["body"],
    message: "message_empty",
  });
  expect(incidentReplySchema.safeParse({ attachments: [file] }).success).toBe(true);
});

test("a request names apps of the catalogue", () => {
  expect(appRequestSchema.safeParse({ apps: ["stock"], message: letters(1000) }).success).toBe(true);
  for (const apps of [[], ["unknown"], undefined])
    expect(appRequestSchema.safeParse({ apps }).error?.issues[0]?.message).toBe("apps_required");
});

test("a request for custom work needs a way to answer, once it has a topic", () => {
  const body = { activity: "Garage", message: letters(20), name: "Amani", topic: "metier" };
  expect(codes(specificRequestSchema, body)).toEqual(["email contact_required"]);
  expect(codes(specificRequestSchema, { ...body, phone: "+243 81 234 5678" })).toEqual([]);
  expect(codes(specificRequestSchema, { ...body, phone: "12345678" })).toEqual(["phone phone_invalid"]);
  expect(codes(specificRequestSchema, { ...body, activity: "G" })).toEqual([
    "activity activity_required",
    "email contact_required",
  ]);
  expect(codes(specificRequestSchema, { activity: letters(81), message: "", name: "" })).toEqual([
    "topic topic_required",
    "activity activity_required",
    "message message_too_short",
    "name name_required",
  ]);
});
