import FileText from "lucide-react-native/icons/file-text";
import Image from "lucide-react-native/icons/image";
import { useFileOpener } from "@/erp/framework/files";
import { type ChatterPlace, chatterPath } from "./data";

type AttachedFile = { id: number; name: string; mimeType: string };

export const fileIcon = (type: string) => (type.startsWith("image/") ? Image : FileText);

/** Opens a file of the record, its own spinner beside it. */
export function useAttachment(place: ChatterPlace, { id, name, mimeType }: AttachedFile) {
  const { open, busy } = useFileOpener();
  return { busy, open: () => open(`${chatterPath(place)}/attachments/${id}`, name, mimeType) };
}
