import FileText from "lucide-react-native/icons/file-text";
import Image from "lucide-react-native/icons/image";
import { ActivityIndicator } from "react-native";
import { useFileOpener } from "@/erp/framework/files";
import type { Icon } from "@/ui/icon";
import { ListRow } from "@/ui/ListRow";
import { colors } from "@/ui/theme";
import { type ChatterPlace, chatterPath } from "./data";

type FileRowProps = {
  place: ChatterPlace;
  file: { id: number; name: string; mimeType: string };
  icon?: Icon;
  subtitle?: string;
};

export const fileIcon = (type: string): Icon => (type.startsWith("image/") ? Image : FileText);

/** A file of the record, which a press opens. */
export function FileRow({ place, file, icon, subtitle }: FileRowProps) {
  const { open, busy } = useFileOpener();
  const { id, name, mimeType } = file;
  return (
    <ListRow
      icon={icon ?? fileIcon(mimeType)}
      title={name}
      titleLines={2}
      subtitle={subtitle}
      trailing={busy && <ActivityIndicator color={colors.primary} />}
      disabled={busy}
      onPress={() => open(`${chatterPath(place)}/attachments/${id}`, name, mimeType)}
    />
  );
}
