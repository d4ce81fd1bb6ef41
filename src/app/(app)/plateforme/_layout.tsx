export { AccountHolderStack as default } from "@/shell/layouts/AccountHolderStack";
