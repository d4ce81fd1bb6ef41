export { ArticleNewScreen as default } from "@/erp/caisse/ArticleNewScreen";
