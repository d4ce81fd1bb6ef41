import Check from "lucide-react-native/icons/check";
import { useTranslations } from "use-intl";
import { IconButton } from "@/ui/IconButton";
import { useLeavingRow } from "@/ui/useLeavingRow";

type DoneButtonProps = { id: number; title: string; onPress: () => void };

export function DoneButton({ id, title, onPress }: DoneButtonProps) {
  const t = useTranslations("erp.accueil.activity");
  const once = useLeavingRow(id);
  return <IconButton icon={Check} label={t("markDoneOf", { title })} onPress={() => once(onPress)} />;
}
