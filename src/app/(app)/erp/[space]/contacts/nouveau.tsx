export { ContactNew as default } from "@/erp/contacts/ContactEdit";
