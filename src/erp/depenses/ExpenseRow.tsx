import CloudUpload from "lucide-react-native/icons/cloud-upload";
import Paperclip from "lucide-react-native/icons/paperclip";
import Receipt from "lucide-react-native/icons/receipt";
import { ListRow } from "@/ui/ListRow";
import type { ExpenseRowData } from "./expenseRows";

/** The icon tells whether a receipt is there, and what still waits on the phone. */
export function ExpenseRow({ row }: { row: ExpenseRowData }) {
  const { title, meta, value, caption, status, hasReceipt, isWaiting, person, open } = row;
  return (
    <ListRow
      avatar={person}
      icon={person ? undefined : isWaiting ? CloudUpload : hasReceipt ? Paperclip : Receipt}
      iconTone={isWaiting || !hasReceipt ? "neutral" : "brand"}
      title={title}
      titleLines={2}
      subtitle={meta}
      value={value}
      valueCaption={caption}
      valueCaptionMono
      pill={status.label}
      pillTone={status.tone}
      onPress={open}
    />
  );
}
