import {
  type ContactDetail,
  type ContactListItem,
  contactCreateSchema,
  contactListQuerySchema,
  contactUpdateSchema,
} from "../../src/contract/contacts";
import type { Domain } from "../domain";
import { by, latest } from "../lists";
import { records } from "../records";
import { CITIES, FIRST_NAMES, LAST_NAMES } from "../sample";
import { type Row, table } from "../store";

export type Contact = Row & {
  name: string;
  isCompany: boolean;
  customer: boolean;
  supplier: boolean;
  parentId: number;
  jobTitle: string;
  email: string;
  phone: string;
  mobile: string;
  website: string;
  street: string;
  street2: string;
  zip: string;
  city: string;
  stateId: number;
  countryId: number;
  vat: string;
  categoryIds: number[];
};
const BLANK = {
  isCompany: false,
  customer: true,
  supplier: false,
  parentId: 0,
  jobTitle: "",
  email: "",
  phone: "",
  mobile: "",
  website: "",
  street: "",
  street2: "",
  zip: "",
  city: "",
  stateId: 0,
  countryId: 1,
  vat: "",
  categoryIds: [],
};
export const contacts = table<Contact>("contact");
const provinces = table<Row & { name: string; countryId: number }>("province"),
  countries = table<Row & { name: string }>("country");
const tags = table<Row & { name: string }>("contact-tag");
/** A number as it is written, and as people type it: in one piece, with 0 or +243 before it. */
function asTyped(number: string): string {
  const own = number.replace(/[^+\d]/g, "").replace(/^(\+243|0)/, "");
  return own && `${number} 0${own} +243${own}`;
}
/** What a contact is found by. */
export const soughtIn = ({ name, city, email, phone, mobile }: Contact) => [
  name,
  city,
  email,
  asTyped(phone),
  asTyped(mobile),
];
const named = (row?: Row & { name: string }) => (row ? { id: row.id, name: row.name } : null);

export const contact = records({
  path: "contacts",
  table: contacts,
  query: contactListQuerySchema,
  label: ({ name }) => name,
  chatter: "partner",
  list: {
    search: soughtIn,
    filters: {
      customers: ({ customer }) => customer,
      suppliers: ({ supplier }) => supplier,
      companies: ({ isCompany }) => isCompany,
    },
    sorts: { name: by(({ name }) => name), recent: latest(({ writeDate }) => writeDate) },
    item: ({ id, name, customer, supplier, isCompany, parentId, city, phone, mobile }, { space }): ContactListItem => ({
      id,
      name,
      customer,
      supplier,
      isCompany,
      city,
      phone: mobile || phone,
      companyName: contacts(space).find(parentId)?.name,
    }),
  },
  detail: (row, { space }): Omit<ContactDetail, "id" | "writeDate" | "links"> => ({
    ...row,
    isCompanyOfSpace: row.id === 1,
    phoneFixed: row.phone,
    parent: named(contacts(space).find(row.parentId)),
    province: named(provinces(space).find(row.stateId)),
    country: named(countries(space).find(row.countryId)),
    tags: tags(space).where(({ id }) => row.categoryIds.includes(id)),
    people: contacts(space)
      .where(({ parentId }) => parentId === row.id)
      .map(({ id, name, email, city, phone, mobile }) => ({ id, name, email, city, phone: mobile || phone })),
  }),
  mayEdit: ({ id }, { may }) => id !== 1 && may("write"), // the space's own company is nobody's to edit
  create: {
    schema: contactCreateSchema,
    run: (body, { space }) => contacts(space).add({ ...BLANK, customer: !body.supplier, ...body }),
  },
  update: { schema: contactUpdateSchema, run: (row, body, { space }) => contacts(space).change(row, body) },
});

export const contactsDomain: Domain = {
  slug: "contacts",
  records: [contact],
  lookups: {
    partner: {
      rows: (space) =>
        contacts(space)
          .all()
          .sort(by(({ name }) => name)),
      option: ({ name, city }: Contact) => ({ label: name, detail: city || null }),
      filters: {
        customer: ({ customer }: Contact) => customer,
        vendor: ({ supplier }: Contact) => supplier,
        company: ({ isCompany }: Contact) => isCompany,
      },
    },
    country: { rows: (space) => countries(space).all(), option: ({ name }: { name: string }) => ({ label: name }) },
    "country-state": {
      rows: (space) => provinces(space).all(),
      option: ({ name }: { name: string }) => ({ label: name }),
      isBelow: ({ countryId }: { countryId: number }, parentId) => countryId === parentId,
    },
    "partner-category": {
      rows: (space) => tags(space).all(),
      option: ({ name }: { name: string }) => ({ label: name }),
      create: (name, space) => tags(space).add({ name }),
    },
  },
  preload: {
    customers: {
      rows: (space) =>
        contacts(space)
          .where(({ customer }) => customer)
          .map(({ id, name, phone, mobile, city }) => ({ id, name, phone: mobile || phone, city })),
    },
  },
  setup(space) {
    for (const name of ["RD Congo", "Rwanda"]) countries(space).add({ name });
    for (const name of ["Kinshasa", "Nord-Kivu", "Sud-Kivu", "Haut-Katanga"])
      provinces(space).add({ name, countryId: 1 });
    contacts(space).add({ ...BLANK, name: space.companyName, isCompany: true });
  },
  sample(space, { times, pick, int, chance, phone }) {
    for (const name of ["Fidèle", "Gros client", "À crédit"]) tags(space).add({ name });
    times(349, (index) => {
      const isCompany = index % 6 === 0,
        person = `${pick(FIRST_NAMES)} ${pick(LAST_NAMES)}`;
      contacts(space).add({
        ...BLANK,
        isCompany,
        name: isCompany ? `${pick(["Pharmacie", "Clinique", "Dépôt", "Ets"])} ${pick(LAST_NAMES)} ${index}` : person,
        customer: index % 5 !== 0,
        supplier: index % 5 === 0,
        parentId: !isCompany && chance(0.2) ? 2 : 0,
        mobile: phone(),
        email: chance(0.5) ? `contact${index}@exemple.cd` : "",
        city: pick(CITIES),
        stateId: int(1, 4),
        categoryIds: chance(0.2) ? [int(1, 3)] : [],
      });
    });
  },
};
