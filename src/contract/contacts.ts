import { z } from "zod";
import {
  email,
  erpListQuery,
  ids,
  type Named,
  phone,
  type RecordLink,
  relation,
  site,
  text,
  withWriteDate,
} from "./fields";

export const CONTACT_FILTERS = ["all", "customers", "suppliers", "companies"] as const;
export const CONTACT_SORTS = ["name", "recent"] as const;
export const contactListQuerySchema = erpListQuery(CONTACT_FILTERS, CONTACT_SORTS);
const fields = z
  .object({
    parentId: relation,
    jobTitle: text(60),
    email,
    phone,
    mobile: phone,
    website: site,
    street: text(120),
    street2: text(120),
    zip: text(20),
    city: text(60),
    stateId: relation,
    countryId: relation,
    vat: text(40),
    categoryIds: ids(30),
  })
  .partial()
  .extend({ name: text(120, 2, "name_required") });
export const contactCreateSchema = fields.extend({
  isCompany: z.boolean().default(true),
  supplier: z.boolean().default(false),
});
export const contactUpdateSchema = withWriteDate(fields);

type Text = string | null;
export type ContactRoles = { customer: boolean; supplier: boolean; isCompany: boolean };
export type ContactListItem = ContactRoles & Named & { companyName?: string; city?: string; phone?: string };
export type ContactDetail = ContactRoles &
  Named & {
    isCompanyOfSpace: boolean;
    writeDate?: string;
    parent: Named | null;
    jobTitle: Text;
    phoneFixed: Text;
    mobile: Text;
    email: Text;
    website: Text;
    street: Text;
    street2: Text;
    zip: Text;
    city: Text;
    province: Named | null;
    country: Named | null;
    vat: Text;
    tags?: Named[];
    people: (Named & { email?: string; city?: string; phone?: string })[];
    links?: RecordLink[];
  };
