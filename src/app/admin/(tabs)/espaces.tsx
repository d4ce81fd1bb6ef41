export { SpacesTab as default } from "@/admin/spaces/SpacesTab";
