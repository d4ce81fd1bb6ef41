import { crmLeadUpdateSchema } from "./crm";
import { expenseUpdateSchema } from "./depenses";
import { employeesEmployeeUpdateSchema } from "./employes";
import { recruitmentApplicantUpdateSchema } from "./recrutement";
import { stockProductUpdateSchema } from "./stock";

const edit = { writeDate: "2026-12-26 10:00:00" };

// What an edit leaves out stays as it was: an emptied text must not be left out.
test.each([
  [crmLeadUpdateSchema, { name: " " }, "validation_failed"],
  [crmLeadUpdateSchema, { email: "  " }, "validation_failed"],
  [stockProductUpdateSchema, { name: "" }, "name_required"],
  [employeesEmployeeUpdateSchema, { name: " " }, "name_required"],
  [recruitmentApplicantUpdateSchema, { name: "" }, "name_required"],
  [expenseUpdateSchema, { name: "" }, "expense_name_required"],
])("%#: an edit with %j is refused", (schema, change, code) => {
  expect(schema.safeParse({ ...edit, ...change }).error?.issues[0]?.message).toBe(code);
});

test("an edit with texts of blanks clears them, and leaves out what isn't a text", () => {
  const emptied = employeesEmployeeUpdateSchema.parse({ ...edit, workPhone: " ", workEmail: "", jobTitle: "  " });
  expect(emptied).toEqual({ ...edit, workPhone: "", workEmail: "", jobTitle: "" });
  expect(stockProductUpdateSchema.parse({ ...edit, salePrice: " ", saleOk: "" })).toEqual(edit);
});
