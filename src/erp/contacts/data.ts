/*
 * Supplies contact screens with a record hook, a list source sorted by name, and a translated role
 * label.
 */
import { useTranslations } from "use-intl";
import { CONTACT_FILTERS, type ContactDetail, type ContactListItem, type ContactRoles } from "@/contract/contacts";
import { type ListSource, useRecord } from "@/erp/framework";

export const useContact = (id?: number) => useRecord<ContactDetail>("contact", id);

export const contactList = (space: string): ListSource<ContactListItem> => ({
  key: ["erp", space, "contacts", "list"],
  path: `/erp/${space}/contacts`,
  filters: CONTACT_FILTERS,
  sort: () => "name",
});

export function useContactRole() {
  const t = useTranslations("erp.contacts.role");
  // Returns a function so that one hook call can label many contacts. The test for both roles
  // comes first, because either single test would also match.
  return ({ customer, supplier, isCompany }: ContactRoles) => {
    if (customer && supplier) return t("both");
    if (customer) return t("customer");
    if (supplier) return t("supplier");
    return t(isCompany ? "company" : "person");
  };
}
