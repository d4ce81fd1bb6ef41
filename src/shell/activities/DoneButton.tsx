import Check from "lucide-react-native/icons/check";
import { useTranslations } from "use-intl";
import { IconButton } from "@/ui/IconButton";

export function DoneButton({ title, onPress }: { title: string; onPress: () => void }) {
  const t = useTranslations("erp.accueil.activity");
  return <IconButton icon={Check} label={t("markDoneOf", { title })} onPress={onPress} />;
}
