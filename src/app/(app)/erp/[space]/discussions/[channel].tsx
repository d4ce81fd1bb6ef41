export { ThreadScreen as default } from "@/erp/discussions/ThreadScreen";
