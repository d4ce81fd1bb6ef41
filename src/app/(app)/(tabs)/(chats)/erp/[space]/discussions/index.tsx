export { DiscussionsRedirect as default } from "@/shell/navigation/DiscussionsRedirect";
