export { AccountTab as default } from "@/plateforme/account/AccountTab";
