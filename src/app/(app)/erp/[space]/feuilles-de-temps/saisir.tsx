export { EntryFormScreen as default } from "@/erp/feuilles-de-temps/EntryFormScreen";
