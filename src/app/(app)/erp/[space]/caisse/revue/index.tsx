// An index: from inside a tab, the router would take "revue.tsx" for a till of that name ("[config]/index.tsx").
export { OfflineReviewScreen as default } from "@/erp/caisse/review/OfflineReviewScreen";
