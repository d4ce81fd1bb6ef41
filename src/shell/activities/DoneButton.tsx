import Check from "lucide-react-native/icons/check";
import { useTranslations } from "use-intl";
import { IconButton } from "@/ui/IconButton";

const SECOND_TAP = 500; // milliseconds
let lastTap = 0;

/** The row leaves at once, and the next one takes its place: the second tap of a double tap would mark that one too. */
export function DoneButton({ title, onPress }: { title: string; onPress: () => void }) {
  const t = useTranslations("erp.accueil.activity");
  const press = () => {
    const isSecond = Date.now() - lastTap < SECOND_TAP;
    lastTap = Date.now();
    if (!isSecond) onPress();
  };
  return <IconButton icon={Check} label={t("markDoneOf", { title })} onPress={press} />;
}
