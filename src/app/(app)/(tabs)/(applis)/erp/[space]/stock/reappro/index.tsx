export { Reappro as default } from "@/erp/stock/Reappro";
