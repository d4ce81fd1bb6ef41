/**
 * Declares the business domains as data: which apps each covers, its routes, its menu and the keys
 * of its texts. The table at the end is written in a short form, and `domain` expands each entry
 * into a full DomainManifest when the module loads. The registry then picks domains from that list
 * by slug, by app or by what a space offers. `app` and `requires` are carried through as
 * conditions and are not checked here. Since routes and text keys are built from slugs and menu
 * keys, renaming one of these also moves a screen's route or asks for a new text.
 */
export type Right = "accounting" | "leaveApprover" | "timesheetApprover" | "expenseApprover";
type Entry = {
  /**
   * Left out, the entry opens the first screen itself, as `all: {}` does.
   */
  path?: string; // below the domain's first screen
  /**
   * The name of the parameter differs by screen: `filtre` in most lists, `portee` in crm, `code`
   * or `filter` in stock, `vue` for approvals.
   */
  params?: Record<string, string>; // a list's filter, a screen's view
  /**
   * Matters where a domain covers several apps or leads into another one: `achats` shows vendor
   * bills only with `facturation`.
   */
  app?: string; // only with this app installed
  requires?: Right; // only for who holds it
};
/**
 * Both levels of keys end up in text keys, and their written order becomes the order of the menu.
 * The section is not part of an entry's text key, so two entries of one name in different sections
 * of a domain would share a text.
 */
type Menu = Record<string, Record<string, Entry>>; // section → entry
/**
 * The paths in `appRoutes` are relative to the domain. `dashboard` is the name of an app, which
 * may differ from the slug: `caisse` has `point-de-vente`.
 */
type More = { appRoutes?: Record<string, string>; dashboard?: string };

/**
 * The short path gives way to the full route; params and conditions stay as written.
 */
export type MenuEntry = Omit<Entry, "path"> & { key: string; labelKey: string; route: string };
/**
 * `titleKey` is missing for the section named `main`, which has no title of its own.
 */
export type MenuSection = { key: string; titleKey?: string; entries: MenuEntry[] };
export type DomainManifest = {
  slug: string;
  /**
   * One installed app of the list is enough to offer the domain. A "builtin" one depends on the
   * space's built-ins instead, even if its name stands among the apps.
   */
  apps: "builtin" | string[]; // the apps that it covers; "builtin": the one of its own name
  /**
   * A key of DOMAIN_ICONS, kept as a plain string: a misspelt name compiles and shows the general
   * icon.
   */
  icon: string;
  route: string;
  labelKey: string;
  dashboard?: string;
  /**
   * Full routes by app, for apps with a screen of their own; the others open `route`.
   */
  appRoutes: Record<string, string>;
  menu: MenuSection[];
  requiresOnline?: true; // closed without the network; no domain is, so far
};

/** Routes and the keys of texts follow from the slug and the keys. */
function domain(slug: string, apps: "builtin" | string[], icon: string, menu: Menu, more: More = {}): DomainManifest {
  const text = `erp.${slug}`;
  // `[space]` stays in the text as the router's placeholder; the registry passes its value as a
  // parameter.
  const route = `/erp/[space]/${slug}`;
  // For `facturation`, "paiements" gives /erp/[space]/facturation/paiements, and no path gives the
  // route without a trailing slash.
  const below = (path?: string) => (path ? `${route}/${path}` : route);
  // In `achats`, the entry `suppliers` gets the text key erp.achats.menu.suppliers and the route
  // /erp/[space]/achats/fournisseurs. `path` is taken out before the rest of the entry is spread,
  // so it does not reach the finished menu. An empty menu, as for `discussions`, gives an empty
  // list of sections.
  return {
    slug,
    apps,
    icon,
    route,
    labelKey: `${text}.title`,
    dashboard: more.dashboard,
    appRoutes: Object.fromEntries(Object.entries(more.appRoutes ?? {}).map(([app, path]) => [app, below(path)])),
    menu: Object.entries(menu).map(([section, entries]) => ({
      key: section,
      titleKey: section === "main" ? undefined : `${text}.menu.sections.${section}`,
      entries: Object.entries(entries).map(([key, { path, ...entry }]) => ({
        key,
        labelKey: `${text}.menu.${key}`,
        route: below(path),
        ...entry,
      })),
    })),
  };
}

/**
 * Can stand alone as an entry or be spread beside a path, as in `vendorRefunds`.
 */
const filtre = (filter: string): Entry => ({ params: { filtre: filter } });

/** All business domains, in the order in which the app shows them. */
export const ERP_DOMAINS: DomainManifest[] = [
  domain(
    "ventes",
    ["ventes"],
    "BadgeDollarSign",
    {
      sales: {
        all: {},
        quotations: filtre("quotations"),
        orders: filtre("orders"),
        toInvoice: filtre("to_invoice"),
      },
    },
    { dashboard: "ventes" },
  ),
  domain(
    "facturation",
    ["facturation", "comptabilite"],
    "ReceiptText",
    {
      customers: { invoices: {}, refunds: filtre("refunds"), payments: { path: "paiements" } },
      vendors: { vendorBills: { path: "fournisseurs" }, vendorRefunds: { path: "fournisseurs", ...filtre("refunds") } },
      accounting: { journals: { path: "comptabilite", app: "comptabilite", requires: "accounting" } },
    },
    { appRoutes: { comptabilite: "comptabilite" }, dashboard: "facturation" },
  ),
  domain(
    "crm",
    ["crm"],
    "Handshake",
    {
      pipeline: {
        mine: { params: { portee: "mine" } },
        all: { params: { portee: "all" } },
        activities: { path: "activites" },
      },
    },
    { dashboard: "crm" },
  ),
  domain("contacts", "builtin", "Contact", {
    main: {
      all: {},
      customers: filtre("customers"),
      suppliers: filtre("suppliers"),
      companies: filtre("companies"),
    },
  }),
  domain(
    "caisse",
    ["point-de-vente"],
    "Store",
    {
      main: {
        registers: {},
        day: { path: "jour" },
        orders: { path: "commandes" },
        sessions: { path: "sessions" },
      },
    },
    { dashboard: "point-de-vente" },
  ),
  domain(
    "stock",
    ["stock"],
    "Boxes",
    {
      main: { overview: {} },
      operations: {
        toProcess: { path: "operations" },
        receipts: { path: "operations", params: { code: "incoming" } },
        deliveries: { path: "operations", params: { code: "outgoing" } },
        internal: { path: "operations", params: { code: "internal" } },
        late: { path: "operations", params: { filter: "late" } },
        backorders: { path: "operations", params: { filter: "backorders" } },
        all: { path: "operations", params: { filter: "all" } },
        scraps: { path: "rebuts" },
      },
      products: {
        products: { path: "articles" },
        reappro: { path: "reappro" },
        inventory: { path: "inventaire" },
      },
    },
    { dashboard: "stock" },
  ),
  domain(
    "achats",
    ["achats"],
    "Truck",
    {
      purchase: {
        rfq: filtre("rfq"),
        orders: filtre("orders"),
        toReceive: filtre("to_receive"),
        all: {},
      },
      vendors: { suppliers: { path: "fournisseurs" }, vendorBills: { path: "factures", app: "facturation" } },
    },
    { dashboard: "achats" },
  ),
  domain(
    "fabrication",
    ["fabrication"],
    "Factory",
    {
      orders: { todo: {}, progress: filtre("progress"), late: filtre("late"), all: filtre("all") },
      products: { boms: { path: "nomenclatures" } },
    },
    { dashboard: "fabrication" },
  ),
  domain(
    "employes",
    ["employes", "paie"],
    "Users",
    { main: { directory: {} }, payroll: { payroll: { path: "paie", app: "paie" } } },
    { appRoutes: { paie: "paie" }, dashboard: "employes" },
  ),
  domain(
    "conges",
    "builtin",
    "CalendarOff",
    {
      main: {
        mine: {},
        approvals: { params: { vue: "approvals" }, requires: "leaveApprover" },
        team: { path: "equipe" },
        allocations: { path: "allocations" },
      },
    },
    { dashboard: "conges" },
  ),
  domain(
    "depenses",
    ["depenses"],
    "Wallet",
    {
      mine: { toSubmit: {}, submitted: filtre("submitted"), all: filtre("all") },
      team: { approvals: { params: { vue: "approvals" }, requires: "expenseApprover" } },
    },
    { dashboard: "depenses" },
  ),
  domain(
    "recrutement",
    ["recrutement"],
    "UserPlus",
    { main: { jobs: {}, applications: { path: "candidatures" } } },
    { dashboard: "recrutement" },
  ),
  domain(
    "feuilles-de-temps",
    "builtin",
    "Clock",
    { main: { week: {}, team: { path: "equipe", requires: "timesheetApprover" } } },
    { dashboard: "feuilles-de-temps" },
  ),
  domain(
    "projets",
    ["projets"],
    "SquareKanban",
    { main: { all: {}, mine: filtre("mine"), tasks: { path: "taches" } } },
    { dashboard: "projets" },
  ),
  domain("todo", "builtin", "ListTodo", { main: { open: {}, done: filtre("done") } }),
  domain("discussions", "builtin", "MessagesSquare", {}),
  domain("agenda", "builtin", "CalendarDays", { main: { mine: {}, team: { params: { equipe: "1" } } } }),
  domain(
    "site-web",
    ["site-web", "boutique"],
    "Globe",
    {
      main: { overview: {} },
      site: { pages: { path: "pages", app: "site-web" } },
      shop: {
        orders: { path: "commandes", app: "boutique" },
        carts: { path: "commandes", params: { filtre: "carts" }, app: "boutique" },
      },
    },
    { appRoutes: { boutique: "commandes" } },
  ),
];

/**
 * In the same order as the domains.
 */
export const ERP_DOMAIN_SLUGS = ERP_DOMAINS.map(({ slug }) => slug);
