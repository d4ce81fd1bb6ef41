import CloudUpload from "lucide-react-native/icons/cloud-upload";
import Paperclip from "lucide-react-native/icons/paperclip";
import Receipt from "lucide-react-native/icons/receipt";
import { ListRow } from "@/ui/ListRow";
import type { ExpenseRowData } from "./expenseRows";

/** The icon tells what still waits on the phone, the clip that a receipt is there. */
export function ExpenseRow({ row }: { row: ExpenseRowData }) {
  const { title, meta, value, caption, status, hasReceipt, isWaiting, person, open } = row;
  return (
    <ListRow
      avatar={person}
      icon={person ? undefined : isWaiting ? CloudUpload : Receipt}
      iconTone={isWaiting ? "neutral" : "brand"}
      title={title}
      titleLines={2}
      subtitle={meta}
      subtitleIcon={hasReceipt ? Paperclip : undefined}
      value={value}
      valueCaption={caption}
      valueCaptionMono
      pill={status.label}
      pillTone={status.tone}
      onPress={open}
    />
  );
}
