export { ReportDetailScreen as default } from "@/erp/depenses/ReportDetailScreen";
