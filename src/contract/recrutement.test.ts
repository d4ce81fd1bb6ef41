import { recruitmentApplicantSchema } from "./recrutement";

const NAME = "Patrick Ilunga";
const check = (body: object) => recruitmentApplicantSchema.safeParse({ name: NAME, ...body });

test.each([
  [
    { jobId: "", salaryExpected: null, availability: null },
    { jobId: 0, salaryExpected: 0, availability: "" },
  ],
  [{ salaryExpected: "1 500,50" }, { salaryExpected: 1500.5 }],
  [{ categoryIds: "[2,3]" }, { categoryIds: [2, 3] }],
  [{ availability: "2024-02-29" }, { availability: "2024-02-29" }],
  [
    { phone: " +243(81)234-56.78 ", email: " " },
    { phone: "+243(81)234-56.78", email: "" },
  ],
])("%j is read as %j", (body, read) => {
  expect(check(body).data).toEqual({ name: NAME, ...read });
});

test.each([
  [{ name: "  " }, "name_required"],
  [{ name: "x".repeat(121) }, "validation_failed"],
  [{ email: "patrick@exemple" }, "email_invalid"],
  [{ phone: "(081) 234" }, "phone_invalid"],
  [{ availability: "2023-02-29" }, "validation_failed"],
  [{ categoryIds: Array.from({ length: 31 }, (_, index) => index + 1) }, "validation_failed"],
  [{ salaryExpected: 1e9 + 1 }, "validation_failed"],
])("%j is refused as %s", (body, code) => {
  expect(check(body).error?.issues[0]?.message).toBe(code);
});
