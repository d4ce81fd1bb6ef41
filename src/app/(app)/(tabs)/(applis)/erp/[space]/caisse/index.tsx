export { RegistersScreen as default } from "@/erp/caisse/RegistersScreen";
