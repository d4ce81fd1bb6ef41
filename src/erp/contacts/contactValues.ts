import type { ContactDetail } from "@/contract/contacts";
import { changed, filled, option, options, textsOf } from "@/erp/framework/form/bodies";

export type ContactFormValues = ReturnType<typeof contactValuesOf>;

export const contactValuesOf = (contact?: ContactDetail) => ({
  ...textsOf(contact, "name", "jobTitle", "email", "mobile", "website", "street", "street2", "zip", "city", "vat"),
  phone: contact?.phoneFixed ?? "",
  isCompany: contact?.isCompany ?? true,
  supplier: !!contact?.supplier && !contact.customer,
  parentId: option(contact?.parent),
  stateId: option(contact?.province),
  countryId: option(contact?.country),
  categoryIds: options(contact?.tags),
});

/** Otherwise the ERP copies the company's. */
export const hasOwnAddress = ({ isCompany, parentId }: Pick<ContactFormValues, "isCompany" | "parentId">) =>
  isCompany || !parentId;

const ADDRESS = ["street", "street2", "zip", "city", "stateId", "countryId", "vat"] as const;

/** What travels: of a new contact what is filled in, of another what changed; nothing that the form hides. */
export function contactBody(values: ContactFormValues, baseline?: ContactFormValues): object {
  const hidden = [...(values.isCompany ? ["parentId", "jobTitle"] : []), ...(hasOwnAddress(values) ? [] : ADDRESS)];
  const body = baseline ? changed(values, baseline) : filled(values);
  return Object.fromEntries(Object.entries(body).filter(([name]) => !hidden.includes(name)));
}
