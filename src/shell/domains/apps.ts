/*
 * Holds the icons and groups that the registry looks up by name. DOMAIN_ICONS serves the icon
 * names written in the manifests, while APPS serves the names of apps and gives each a group and
 * an icon of its own. The two can differ for one name: `conges` has a plane as an app and a
 * crossed calendar as a domain. The keys of DOMAIN_ICONS are the import names themselves, so
 * renaming an import here breaks the manifests that name it.
 */
import BadgeDollarSign from "lucide-react-native/icons/badge-dollar-sign";
import Banknote from "lucide-react-native/icons/banknote";
import BookOpenCheck from "lucide-react-native/icons/book-open-check";
import Boxes from "lucide-react-native/icons/boxes";
import CalendarDays from "lucide-react-native/icons/calendar-days";
import CalendarOff from "lucide-react-native/icons/calendar-off";
import Clock from "lucide-react-native/icons/clock";
import Contact from "lucide-react-native/icons/contact";
import Factory from "lucide-react-native/icons/factory";
import Globe from "lucide-react-native/icons/globe";
import Handshake from "lucide-react-native/icons/handshake";
import LayoutDashboard from "lucide-react-native/icons/layout-dashboard";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import ListTodo from "lucide-react-native/icons/list-todo";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import Plane from "lucide-react-native/icons/plane";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import SquareKanban from "lucide-react-native/icons/square-kanban";
import Store from "lucide-react-native/icons/store";
import Truck from "lucide-react-native/icons/truck";
import UserPlus from "lucide-react-native/icons/user-plus";
import Users from "lucide-react-native/icons/users";
import Wallet from "lucide-react-native/icons/wallet";
import type { Icon } from "@/ui/icon";

/** The icons that manifests name. */
export const DOMAIN_ICONS: Record<string, Icon> = {
  BadgeDollarSign,
  Boxes,
  CalendarDays,
  CalendarOff,
  Clock,
  Contact,
  Factory,
  Globe,
  Handshake,
  ListTodo,
  MessagesSquare,
  ReceiptText,
  SquareKanban,
  Store,
  Truck,
  UserPlus,
  Users,
  Wallet,
};
/**
 * Stands in for an icon name that DOMAIN_ICONS lacks, and for an app that has neither an entry in
 * APPS nor a domain.
 */
export const ANY_APP_ICON: Icon = LayoutGrid;
/**
 * For the overview dashboard, which belongs to no single app and so has no entry in APPS.
 */
export const OVERVIEW_ICON: Icon = LayoutDashboard;

/** The groups of the home's app grid, in order. */
export const APP_GROUPS = ["ventes", "finance", "operations", "equipe", "communication", "en-ligne"] as const;
/**
 * Derived from the list, so a group added there is at once allowed in APPS and gets its place in
 * the grid.
 */
export type AppGroup = (typeof APP_GROUPS)[number];

/** Apps as a space lists them: group and icon. */
export const APPS: Record<string, { group: AppGroup; icon: Icon }> = {
  facturation: { group: "finance", icon: ReceiptText },
  comptabilite: { group: "finance", icon: BookOpenCheck },
  depenses: { group: "finance", icon: Wallet },
  crm: { group: "ventes", icon: Handshake },
  ventes: { group: "ventes", icon: BadgeDollarSign },
  "point-de-vente": { group: "ventes", icon: Store },
  stock: { group: "operations", icon: Boxes },
  achats: { group: "operations", icon: Truck },
  fabrication: { group: "operations", icon: Factory },
  projets: { group: "operations", icon: SquareKanban },
  employes: { group: "equipe", icon: Users },
  paie: { group: "equipe", icon: Banknote },
  recrutement: { group: "equipe", icon: UserPlus },
  "site-web": { group: "en-ligne", icon: Globe },
  boutique: { group: "en-ligne", icon: ShoppingCart },
  discussions: { group: "communication", icon: MessagesSquare },
  agenda: { group: "communication", icon: CalendarDays },
  todo: { group: "operations", icon: ListTodo },
  contacts: { group: "ventes", icon: Contact },
  conges: { group: "equipe", icon: Plane },
  "feuilles-de-temps": { group: "equipe", icon: Clock },
};
/**
 * The type promises an icon for any string, but an app outside APPS gives undefined at run time;
 * dashboardIcon says so in its own return type.
 */
export const APP_ICONS: Record<string, Icon> = Object.fromEntries(
  Object.entries(APPS).map(([app, { icon }]) => [app, icon]),
);
