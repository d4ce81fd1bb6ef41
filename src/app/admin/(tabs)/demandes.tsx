export { RequestsTab as default } from "@/admin/requests/RequestsTab";
