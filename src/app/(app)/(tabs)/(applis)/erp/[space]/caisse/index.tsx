export { RegistersScreen as default } from "@/erp/caisse/register/RegistersScreen";
