export { ArticleNewScreen as default } from "@/erp/caisse/article/ArticleNewScreen";
