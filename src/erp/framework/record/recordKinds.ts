import BadgeDollarSign from "lucide-react-native/icons/badge-dollar-sign";
import Boxes from "lucide-react-native/icons/boxes";
import CalendarDays from "lucide-react-native/icons/calendar-days";
import Contact from "lucide-react-native/icons/contact";
import Factory from "lucide-react-native/icons/factory";
import Files from "lucide-react-native/icons/files";
import Handshake from "lucide-react-native/icons/handshake";
import Layers from "lucide-react-native/icons/layers";
import ListTodo from "lucide-react-native/icons/list-todo";
import ListTree from "lucide-react-native/icons/list-tree";
import Package from "lucide-react-native/icons/package";
import Plane from "lucide-react-native/icons/plane";
import Receipt from "lucide-react-native/icons/receipt";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Store from "lucide-react-native/icons/store";
import Truck from "lucide-react-native/icons/truck";
import User from "lucide-react-native/icons/user";
import UserPlus from "lucide-react-native/icons/user-plus";
import type { ChatterKind } from "@/contract/chatter";
import type { TextGroup } from "@/erp/framework/texts";
import type { Icon } from "@/ui/icon";

export type RecordKind = {
  /** The path of its API, below `/erp/<space>/`. Its first part is the app. */
  path: string;
  /** The address of its screen, below `/erp/<space>/`. */
  route: string;
  /** Where its screens leave to. Default: the route without its last part. */
  list?: string;
  /** Names its reads in the cache: `["erp", space, app, key, id]`. */
  key: string;
  /** What its writes make stale besides itself, its chatter and the home: apps, or parts of them. */
  refresh: string[];
  icon: Icon;
  /** The name under which the space keeps its messages, activities and files. Default: it has none. */
  chatter?: ChatterKind;
  /** Lists of the app whose rows show the record until it was read. */
  listed?: string[];
  /** Those rows still show once the space says that the record is gone, or closed to this person. */
  listedStays?: true;
  /** Members that are never written to the phone. */
  offPhone?: string[];
  /** The names of its states, for the pills of linked records. */
  states?: TextGroup;
  /** The text of a state that bears another name than the state. */
  stateKeys?: Record<string, string>;
};

/** All of the till but its catalogue and its passes. */
const TILL = [
  "configs",
  "session",
  "sessions",
  "order",
  "orders",
  "all-orders",
  "floors",
  "day",
  "article-form",
  "customers",
].map((part) => `caisse/${part}`);

/** Every kind of record. A domain opens, links and refreshes another one's records by their names here. */
export const RECORDS = {
  contact: {
    path: "contacts",
    route: "contacts/[id]",
    key: "detail",
    refresh: [
      "contacts",
      "lookup/partner",
      ...["facturation/detail", "ventes/detail", "achats/order"], // they tell the address that they are sent to
      "achats/suppliers",
    ],
    icon: Contact,
    chatter: "partner",
  },
  invoice: {
    path: "facturation/invoices",
    route: "facturation/[id]",
    key: "detail",
    // An order tells whether it is invoiced.
    refresh: ["facturation", "ventes/list", "ventes/detail", "site-web", "achats", "contacts/detail"],
    icon: ReceiptText,
    chatter: "invoice",
    states: "erp.facturation.status",
  },
  order: {
    path: "ventes/orders",
    route: "ventes/[id]",
    key: "detail",
    refresh: ["ventes/list", "site-web", "facturation", "stock", "crm/detail", "crm/pipeline", "contacts/detail"],
    icon: BadgeDollarSign,
    chatter: "sale-order",
    states: "erp.ventes.state",
  },
  lead: {
    path: "crm/leads",
    route: "crm/[id]",
    key: "detail",
    refresh: ["crm/pipeline", "crm/activities", "contacts/detail"],
    icon: Handshake,
    chatter: "lead",
    states: "erp.crm.lead.state",
  },
  purchase: {
    path: "achats/orders",
    route: "achats/[id]",
    key: "order",
    refresh: ["achats", "stock", "facturation", "contacts/detail"],
    icon: Truck,
    chatter: "purchase-order",
    states: "erp.achats.state",
    stateKeys: { "to approve": "toApprove", purchase: "order", done: "locked" },
  },
  operation: {
    path: "stock/operations",
    route: "stock/operations/[id]",
    key: "operation",
    // What was delivered can't be cancelled any more, and what came in can be used.
    refresh: ["stock", "achats", "ventes/detail", "fabrication/order"],
    icon: Boxes,
    chatter: "picking",
    states: "erp.stock.state",
  },
  product: {
    path: "stock/products",
    route: "stock/articles/[id]",
    key: "product",
    // Nothing is sold at the price that it had before.
    refresh: ["stock", "lookup/product", "caisse/catalog", "ventes/catalog"],
    icon: Package,
    chatter: "product",
  },
  production: {
    path: "fabrication/orders",
    route: "fabrication/[id]",
    key: "order",
    refresh: ["fabrication", "stock"],
    icon: Factory,
    chatter: "production",
    states: "erp.fabrication.state",
    stateKeys: { to_close: "progress" },
  },
  bom: {
    path: "fabrication/boms",
    route: "fabrication/nomenclatures/[id]",
    key: "bom",
    refresh: ["fabrication"],
    icon: Layers,
  },
  employee: {
    path: "employes/employees",
    route: "employes/[id]",
    key: "detail",
    refresh: ["employes", "lookup/employee"],
    icon: User,
    listed: ["list"],
    listedStays: true,
    offPhone: ["payroll"],
  },
  leave: {
    path: "conges/leaves",
    route: "conges/[id]",
    key: "detail",
    refresh: ["conges"],
    icon: Plane,
    chatter: "leave",
    listed: ["leaves", "approvals"],
  },
  allocation: {
    path: "conges/allocations",
    route: "conges/allocations/[id]",
    key: "allocation",
    refresh: ["conges"],
    icon: Plane,
    chatter: "allocation",
    listed: ["allocations"],
  },
  expense: {
    path: "depenses/expenses",
    route: "depenses/[id]",
    key: "detail",
    refresh: ["depenses"],
    icon: Receipt,
    chatter: "expense",
    listed: ["list"],
    listedStays: true,
    states: "erp.depenses.states",
  },
  report: {
    path: "depenses/reports",
    route: "depenses/rapport/[id]",
    list: "depenses?vue=valider",
    key: "report",
    refresh: ["depenses"],
    icon: Files,
    chatter: "expense-report",
    states: "erp.depenses.reportStates",
  },
  applicant: {
    path: "recrutement/applicants",
    route: "recrutement/candidat/[id]",
    list: "recrutement",
    key: "applicant",
    refresh: ["recrutement", "employes", "lookup/employee"], // whoever is hired becomes one
    icon: UserPlus,
    chatter: "applicant",
  },
  todo: { path: "todo", route: "todo/[todo]", key: "item", refresh: ["todo"], icon: ListTodo, listed: ["list"] },
  event: { path: "agenda/events", route: "agenda/[event]", key: "event", refresh: ["agenda"], icon: CalendarDays },
  shopOrder: {
    path: "site-web/orders",
    route: "site-web/commandes/[order]",
    key: "order",
    refresh: ["site-web"],
    icon: ShoppingCart,
  },
  task: {
    path: "projets/tasks",
    route: "projets/tache/[task]",
    list: "projets",
    key: "task",
    refresh: ["projets", "feuilles-de-temps/projects"],
    icon: ListTree,
    chatter: "task",
    states: "erp.projets.states",
  },
  register: {
    path: "caisse/configs",
    route: "caisse/[config]",
    key: "configs",
    refresh: TILL,
    icon: Store,
    listed: ["configs"],
  },
  registerSession: {
    path: "caisse/sessions",
    route: "caisse/sessions/[session]",
    key: "session",
    refresh: TILL,
    icon: Store,
  },
} satisfies Record<string, RecordKind>;
export type RecordName = keyof typeof RECORDS;
