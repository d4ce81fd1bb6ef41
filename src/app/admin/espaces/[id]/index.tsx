export { TeamSpace as default } from "@/admin/spaces/TeamSpace";
