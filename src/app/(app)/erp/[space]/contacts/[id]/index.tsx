export { ContactDetailScreen as default } from "@/erp/contacts/ContactDetailScreen";
