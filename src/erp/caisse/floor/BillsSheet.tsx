import Plus from "lucide-react-native/icons/plus";
import Receipt from "lucide-react-native/icons/receipt";
import { useTranslations } from "use-intl";
import type { CaisseTable } from "@/contract/caisse";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useCaisseOrders } from "../data";
import { useOrderStatus } from "../status";

type BillsSheetProps = {
  space: string;
  table?: CaisseTable; // stays while the sheet leaves
  visible: boolean;
  onClose(): void;
  onOpen(table: number, order: number | "new"): void;
};

/**
 * The bills of one table. They bear no names, and their numbers move up once one is paid: what each comes to tells them apart.
 * One that a colleague has charged since the plan was read says so.
 */
export function BillsSheet({ space, table, visible, onClose, onOpen }: BillsSheetProps) {
  const t = useTranslations("erp.caisse.floor");
  const statusOf = useOrderStatus();
  const { format } = useMoneyFormat();
  const { id = 0, name = "", orderIds = [] } = table ?? {};
  const bills = useCaisseOrders(space, orderIds, visible);
  const totalOf = (index: number) => {
    const { state, total } = bills[index]?.data ?? {};
    if (state && state !== "draft") return statusOf(state).label;
    return total ? format(total.amount, total.currency) : "…";
  };
  return (
    <ChoiceSheet
      visible={visible}
      onClose={onClose}
      title={t("pick", { name })}
      description={t("pickLead")}
      rows={[
        ...orderIds.map((order, index) => ({
          key: order,
          icon: Receipt,
          title: t("orderN", { n: index + 1 }),
          value: totalOf(index),
          onPress: () => onOpen(id, order),
        })),
        { key: "new", icon: Plus, title: t("newOrder"), onPress: () => onOpen(id, "new") },
      ]}
    />
  );
}
