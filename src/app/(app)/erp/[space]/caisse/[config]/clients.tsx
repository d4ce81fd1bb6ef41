export { CustomersScreen as default } from "@/erp/caisse/sale/CustomersScreen";
