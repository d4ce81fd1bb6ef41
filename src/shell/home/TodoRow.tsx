import CalendarCheck from "lucide-react-native/icons/calendar-check";
import FileWarning from "lucide-react-native/icons/file-exclamation-point";
import PackageX from "lucide-react-native/icons/package-x";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import Truck from "lucide-react-native/icons/truck";
import { useTranslations } from "use-intl";
import type { AccueilTodo } from "@/contract/accueil";
import type { Icon } from "@/ui/icon";
import { ListRow } from "@/ui/ListRow";

const LOOKS: Record<AccueilTodo["key"], { icon: Icon; isCounted?: true }> = {
  late_invoices: { icon: FileWarning },
  expenses_to_approve: { icon: ReceiptText, isCounted: true },
  leaves_to_approve: { icon: CalendarCheck, isCounted: true },
  receipts_today: { icon: Truck },
  late_deliveries: { icon: PackageX },
};

export function TodoRow({ item, onOpen }: { item: AccueilTodo; onOpen?: (item: AccueilTodo) => void }) {
  const t = useTranslations("erp.accueil.todo");
  const { key, count, late } = item;
  const { icon, isCounted } = LOOKS[key];
  return (
    <ListRow
      icon={icon}
      iconTone={late ? "attention" : "brand"}
      title={t(key, { count })}
      titleLines={2}
      subtitle={useDetail(item)}
      pill={late ? t("late") : undefined}
      pillTone="attention"
      count={isCounted ? count : undefined}
      onPress={onOpen && (() => onOpen(item))}
    />
  );
}

/** Whom or what it is about. */
function useDetail({ key, count, names = [], first, time }: AccueilTodo): string | undefined {
  const t = useTranslations("erp.accueil.todo");
  const clock = useClock();
  if (key === "receipts_today") return first && time ? t("at", { name: first, time: clock(time) }) : first;
  const others = count - names.length;
  if (names.length)
    return others > 0
      ? t("namesMore", { names: names.join(", "), count: others })
      : t("names", { names: names.join(", ") });
  return first && count > 1 ? t("including", { name: first }) : first;
}

/** "09:05" as people write it: "9 h 05". */
export function useClock() {
  const t = useTranslations("erp.accueil");
  return (time: string): string => {
    const [hours, minutes = "00"] = time.split(":");
    return t("time", { hours: String(Number(hours)), minutes });
  };
}
