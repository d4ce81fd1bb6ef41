export { ProvisionalHome as default } from "@/shell/ProvisionalHome";
