export { PendingSendsScreen as default } from "@/shell/pending/PendingSendsScreen";
