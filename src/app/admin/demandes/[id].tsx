export { SpecificRequestScreen as default } from "@/admin/requests/SpecificRequestScreen";
