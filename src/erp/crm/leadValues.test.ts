/*
 * Checks what the opportunity form sends, by passing the result of leadBody through the same
 * contract schemas that the form uses. The first test covers edits, the second a new opportunity.
 */
import { type CrmLead, crmLeadCreateSchema, crmLeadUpdateSchema } from "@/contract/crm";
import { leadBody, leadValuesOf } from "./leadValues";

/**
 * Holds just part of an opportunity, hence the cast. Its customer matters: it is why the last row
 * of the table expects no e-mail or phone.
 */
const stored = leadValuesOf({
  name: "Trousses",
  partner: { id: 4, name: "Dépôt Nyota" },
  email: "depot@exemple.cd",
  expectedRevenue: { amount: 450, currency: "USD" },
  probability: 20,
  priority: 3,
  deadline: "2026-03-31",
  tags: [{ id: 2, name: "Urgent" }],
  user: { id: 1, name: "Espérance" },
} as CrmLead);
const writeDate = "2026-03-01 10:00:00";

// Each row gives a name, the changed values and the expected body. An emptied relation or revenue
// travels as 0, an emptied deadline as null.
test.each([
  ["nothing", {}, {}],
  [
    "what was emptied",
    { partnerId: null, userId: null, expectedRevenue: null, deadline: null, priority: 0, tagIds: [] },
    { partnerId: 0, userId: 0, expectedRevenue: 0, deadline: null, priority: 0, tagIds: [] },
  ],
  ["no address beside a customer's own", { email: "autre@exemple.cd", phone: "1" }, {}],
])("a change sends %s", (_, changes, sent) => {
  const body = { writeDate, ...leadBody({ ...stored, ...changes }, stored) };
  expect(crmLeadUpdateSchema.parse(body)).toEqual({ writeDate, ...sent });
});

test("a new opportunity sends what was filled in", () => {
  // Tells two zeros apart: a revenue of 0 was typed and is sent, while a priority of 0 means no
  // stars and is left out.
  const values = { ...leadValuesOf(), name: " Trousses ", phone: "+243 990", expectedRevenue: 0, stageId: 2 };
  expect(crmLeadCreateSchema.parse(leadBody(values))).toEqual({
    name: "Trousses",
    phone: "+243 990",
    expectedRevenue: 0,
    stageId: 2,
  });
});
