import Banknote from "lucide-react-native/icons/banknote";
import CreditCard from "lucide-react-native/icons/credit-card";
import Landmark from "lucide-react-native/icons/landmark";
import NotebookPen from "lucide-react-native/icons/notebook-pen";
import Smartphone from "lucide-react-native/icons/smartphone";
import Wallet from "lucide-react-native/icons/wallet";
import type { CaissePaymentKind } from "@/contract/caisse";
import type { Icon } from "@/ui/icon";

const ICONS = {
  cash: Banknote,
  mobile_money: Smartphone,
  card: CreditCard,
  bank: Landmark,
  pay_later: NotebookPen,
} satisfies Record<CaissePaymentKind, Icon>;

/** A newer platform may have other kinds: their methods still charge. */
export const paymentIcon = (kind: CaissePaymentKind): Icon =>
  (ICONS as Record<string, Icon | undefined>)[kind] ?? Wallet;
