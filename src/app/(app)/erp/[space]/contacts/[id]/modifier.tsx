export { ContactEdit as default } from "@/erp/contacts/ContactEdit";
