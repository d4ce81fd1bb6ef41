export { ContactsList as default } from "@/erp/contacts/ContactsList";
