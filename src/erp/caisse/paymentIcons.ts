import Banknote from "lucide-react-native/icons/banknote";
import CreditCard from "lucide-react-native/icons/credit-card";
import Landmark from "lucide-react-native/icons/landmark";
import NotebookPen from "lucide-react-native/icons/notebook-pen";
import Smartphone from "lucide-react-native/icons/smartphone";
import type { CaissePaymentKind } from "@/contract/caisse";
import type { Icon } from "@/ui/icon";

export const PAYMENT_ICONS = {
  cash: Banknote,
  mobile_money: Smartphone,
  card: CreditCard,
  bank: Landmark,
  pay_later: NotebookPen,
} satisfies Record<CaissePaymentKind, Icon>;
