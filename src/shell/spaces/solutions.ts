import BedDouble from "lucide-react-native/icons/bed-double";
import Briefcase from "lucide-react-native/icons/briefcase";
import Bus from "lucide-react-native/icons/bus";
import GraduationCap from "lucide-react-native/icons/graduation-cap";
import Hammer from "lucide-react-native/icons/hammer";
import HardHat from "lucide-react-native/icons/hard-hat";
import Pill from "lucide-react-native/icons/pill";
import ShoppingBasket from "lucide-react-native/icons/shopping-basket";
import Sprout from "lucide-react-native/icons/sprout";
import Stethoscope from "lucide-react-native/icons/stethoscope";
import UtensilsCrossed from "lucide-react-native/icons/utensils-crossed";
import Warehouse from "lucide-react-native/icons/warehouse";
import { useTranslations } from "use-intl";
import type { Icon } from "@/ui/icon";

/** What a space was made for, and its icon. */
export const SOLUTION_ICONS = {
  restaurant: UtensilsCrossed,
  hotel: BedDouble,
  commerce: ShoppingBasket,
  grossiste: Warehouse,
  pharmacie: Pill,
  clinique: Stethoscope,
  ecole: GraduationCap,
  btp: HardHat,
  transport: Bus,
  agriculture: Sprout,
  atelier: Hammer,
  services: Briefcase,
} satisfies Record<string, Icon>;
export type SolutionSlug = keyof typeof SOLUTION_ICONS;

export const isSolutionSlug = (slug: string): slug is SolutionSlug => Object.hasOwn(SOLUTION_ICONS, slug);

export function useSpaceActivity(solution: string | null | undefined): { label: string; icon: Icon } | null {
  const t = useTranslations("catalog.solutions");
  if (!solution || !isSolutionSlug(solution)) return null;
  return { label: t(`${solution}.name`), icon: SOLUTION_ICONS[solution] };
}
