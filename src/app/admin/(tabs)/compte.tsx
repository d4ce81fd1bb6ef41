export { TeamAccountTab as default } from "@/shell/account/TeamAccountTab";
