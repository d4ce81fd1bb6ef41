export { AccountTab as default } from "@/shell/account/AccountTab";
