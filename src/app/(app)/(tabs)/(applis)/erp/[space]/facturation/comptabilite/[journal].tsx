export { JournalEntries as default } from "@/erp/facturation/JournalEntries";
