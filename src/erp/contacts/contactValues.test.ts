import type { ContactDetail } from "@/contract/contacts";
import { type ContactFormValues, contactBody, contactValuesOf } from "./contactValues";

const company = { id: 5, label: "Ets Zawadi" };
const made = { name: "Amani", isCompany: false, supplier: false };

test.each<[string, Partial<ContactFormValues>, object]>([
  [
    "a person under a company has no address of their own",
    {
      parentId: company,
      jobTitle: " ",
      street: "12, avenue du Lac",
      countryId: { id: 1, label: "RD Congo" },
      vat: "A1",
    },
    { ...made, parentId: 5 },
  ],
  [
    "without it, what was typed of the address counts",
    { street: "12, avenue du Lac", city: "  ", stateId: { id: 3, label: "Nord-Kivu" } },
    { ...made, street: "12, avenue du Lac", stateId: 3 },
  ],
  [
    "a company works for nobody",
    { isCompany: true, supplier: true, parentId: company, jobTitle: "Acheteur", vat: "A1" },
    { name: "Amani", isCompany: true, supplier: true, vat: "A1" },
  ],
])("of a new contact: %s", (_, typed, body) => {
  expect(contactBody({ ...contactValuesOf(), name: "Amani", isCompany: false, ...typed })).toEqual(body);
});

const stored = {
  name: "Ets Zawadi",
  isCompany: true,
  supplier: true,
  customer: true,
  email: "zawadi@exemple.cd",
  province: { id: 3, name: "Nord-Kivu" },
  country: { id: 1, name: "RD Congo" },
  tags: [1, 2, 3].map((id) => ({ id, name: `Groupe ${id}` })),
} as ContactDetail;

test.each<[Partial<ContactFormValues>, object]>([
  [{}, {}],
  [{ mobile: "+243 990 000 001" }, { mobile: "+243 990 000 001" }],
  [{ email: "" }, { email: "" }],
  [
    { countryId: null, stateId: null },
    { countryId: 0, stateId: 0 },
  ],
  [{ categoryIds: contactValuesOf(stored).categoryIds.slice(1) }, { categoryIds: [2, 3] }],
])("changed to %j, a contact travels as %j", (change, body) => {
  const baseline = contactValuesOf(stored);
  expect(contactBody({ ...baseline, ...change }, baseline)).toEqual(body);
});
