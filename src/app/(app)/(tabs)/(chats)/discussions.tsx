export { NotBuiltTab as default } from "@/shell/NotBuiltTab";
