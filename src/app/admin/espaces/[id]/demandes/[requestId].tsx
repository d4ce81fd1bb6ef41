export { AppRequestScreen as default } from "@/admin/requests/AppRequestScreen";
