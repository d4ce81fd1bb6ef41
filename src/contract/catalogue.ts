// What the platform sells: apps, solutions (the pack of a trade), and what a choice of them costs a month. The platform
// and the website apply the same tables, so they change only together.

export const CATEGORIES = ["finance", "ventes", "operations", "equipe", "en-ligne"] as const;
export type Category = (typeof CATEGORIES)[number];

export const APP_SLUGS = [
  "facturation",
  "comptabilite",
  "depenses",
  "crm",
  "ventes",
  "point-de-vente",
  "stock",
  "achats",
  "fabrication",
  "projets",
  "employes",
  "paie",
  "recrutement",
  "site-web",
  "boutique",
] as const;
export type AppSlug = (typeof APP_SLUGS)[number];

/** Prices are whole US dollars a month. */
export type CatalogApp = { slug: AppSlug; category: Category; priceUsd: number; requires: AppSlug[] };
const app = (slug: AppSlug, category: Category, priceUsd: number, ...requires: AppSlug[]): CatalogApp => ({
  slug,
  category,
  priceUsd,
  requires,
});
export const APPS: readonly CatalogApp[] = [
  app("facturation", "finance", 6),
  app("comptabilite", "finance", 14, "facturation"),
  app("depenses", "finance", 4),
  app("crm", "ventes", 6),
  app("ventes", "ventes", 8, "facturation"),
  app("point-de-vente", "ventes", 10, "stock"),
  app("stock", "operations", 9),
  app("achats", "operations", 6, "stock"),
  app("fabrication", "operations", 14, "stock"),
  app("projets", "operations", 6),
  app("employes", "equipe", 4),
  app("paie", "equipe", 12, "employes"),
  app("recrutement", "equipe", 5, "employes"),
  app("site-web", "en-ligne", 8),
  app("boutique", "en-ligne", 10, "site-web", "ventes"),
];

export const SOLUTION_SLUGS = [
  "restaurant",
  "hotel",
  "commerce",
  "grossiste",
  "pharmacie",
  "clinique",
  "ecole",
  "btp",
  "transport",
  "agriculture",
  "atelier",
  "services",
] as const;
export type SolutionSlug = (typeof SOLUTION_SLUGS)[number];

export type Solution = { slug: SolutionSlug; apps: AppSlug[]; moduleUsd: number };
const solution = (slug: SolutionSlug, moduleUsd: number, ...apps: AppSlug[]): Solution => ({ slug, apps, moduleUsd });
export const SOLUTIONS: readonly Solution[] = [
  solution("restaurant", 12, "point-de-vente", "stock", "achats", "employes"),
  solution("hotel", 15, "facturation", "point-de-vente", "stock", "employes"),
  solution("commerce", 8, "point-de-vente", "stock", "achats"),
  solution("grossiste", 10, "crm", "ventes", "stock", "achats"),
  solution("pharmacie", 15, "point-de-vente", "stock", "achats"),
  solution("clinique", 18, "facturation", "stock", "employes"),
  solution("ecole", 15, "facturation", "employes", "paie"),
  solution("btp", 15, "facturation", "projets", "stock", "achats", "employes"),
  solution("transport", 12, "facturation", "depenses", "employes"),
  solution("agriculture", 10, "ventes", "stock", "achats", "depenses"),
  solution("atelier", 10, "ventes", "stock", "achats", "fabrication"),
  solution("services", 8, "crm", "facturation", "projets"),
];

export const PRICING = { includedUsers: 5, extraUserUsd: 3, yearlyMonthsBilled: 10, usdToCdf: 2850 };
export type Pricing = typeof PRICING;

/** What the platform has switched off. */
export type CatalogAvailability = { disabledApps: string[]; disabledSolutions: string[] };
export const NO_RESTRICTION: CatalogAvailability = { disabledApps: [], disabledSolutions: [] };

const appBySlug = new Map(APPS.map((one) => [one.slug, one]));
const solutionBySlug = new Map(SOLUTIONS.map((one) => [one.slug, one]));

export const getApp = (slug: AppSlug): CatalogApp | undefined => appBySlug.get(slug);
export const getSolution = (slug: SolutionSlug): Solution | undefined => solutionBySlug.get(slug);
export const isAppSlug = (value: unknown): value is AppSlug => appBySlug.has(value as AppSlug);
export const isSolutionSlug = (value: unknown): value is SolutionSlug => solutionBySlug.has(value as SolutionSlug);

const inOrder = (apps: ReadonlySet<AppSlug>): AppSlug[] => APP_SLUGS.filter((slug) => apps.has(slug));

/** Every app that this one needs, directly or through others. */
export function requiresTransitively(slug: AppSlug, found = new Set<AppSlug>()): Set<AppSlug> {
  for (const needed of getApp(slug)?.requires ?? []) {
    if (found.has(needed)) continue;
    found.add(needed);
    requiresTransitively(needed, found);
  }
  return found;
}

/** The apps, and all that they need. */
function closureOf(apps: Iterable<AppSlug>): Set<AppSlug> {
  const whole = new Set(apps);
  for (const slug of [...whole]) requiresTransitively(slug, whole);
  return whole;
}

export function resolveSelection(picked: readonly string[]): { apps: AppSlug[]; added: AppSlug[] } {
  const own = new Set(picked.filter(isAppSlug));
  const apps = inOrder(closureOf(own));
  return { apps, added: apps.filter((slug) => !own.has(slug)) };
}

/** What a person chose, and what it comes to. */
export type Choice = { solution?: string | null; apps?: readonly string[] };
export type Composition = {
  solution: SolutionSlug | null;
  picked: AppSlug[];
  apps: AppSlug[]; // all that is installed
  included: AppSlug[]; // by the solution
  added: AppSlug[]; // only because others need them
};

export function resolveComposition({ solution: wanted, apps = [] }: Choice): Composition {
  const slug = isSolutionSlug(wanted) ? wanted : null;
  const picked = new Set(apps.filter(isAppSlug));
  const included = new Set(slug ? getSolution(slug)!.apps : []);
  const all = inOrder(closureOf([...picked, ...included]));
  return {
    solution: slug,
    picked: inOrder(picked),
    apps: all,
    included: inOrder(included),
    added: all.filter((one) => !picked.has(one) && !included.has(one)),
  };
}

export type PriceQuote = {
  solutionLine: { slug: SolutionSlug; priceUsd: number } | null;
  lines: { slug: AppSlug; priceUsd: number; free: boolean }[];
  users: number;
  extraUsers: number;
  usersUsd: number;
  monthlyUsd: number;
  billedUsd: number; // for one period
  billing: "monthly" | "yearly";
};
type QuoteOptions = { users?: number; billing?: PriceQuote["billing"] };

/** The cheapest app is free; of several that cost the same, the first in the catalogue's order. */
export function quote(choice: Choice, { users, billing = "monthly" }: QuoteOptions = {}): PriceQuote {
  const { solution: slug, apps } = resolveComposition(choice);
  const rows = apps.map((one) => getApp(one)!);
  const free = rows.reduce<CatalogApp | undefined>(
    (best, one) => (best && best.priceUsd <= one.priceUsd ? best : one),
    undefined,
  );
  const seats = Math.max(1, Math.round(users ?? PRICING.includedUsers));
  const extraUsers = Math.max(0, seats - PRICING.includedUsers);
  const usersUsd = extraUsers * PRICING.extraUserUsd;
  const solutionLine = slug && { slug, priceUsd: getSolution(slug)!.moduleUsd };
  const paid = rows.filter((one) => one !== free).reduce((sum, { priceUsd }) => sum + priceUsd, 0);
  const monthlyUsd = (solutionLine?.priceUsd ?? 0) + paid + (rows.length ? usersUsd : 0);
  return {
    solutionLine,
    lines: rows.map((one) => ({ slug: one.slug, priceUsd: one.priceUsd, free: one === free })),
    users: seats,
    extraUsers,
    usersUsd,
    monthlyUsd,
    billedUsd: billing === "yearly" ? monthlyUsd * PRICING.yearlyMonthsBilled : monthlyUsd,
    billing,
  };
}

/** What keeps an installed app from being removed: the space's solution, and other apps. */
export function uninstallBlockers(space: Choice, slug: AppSlug): { solution: SolutionSlug | null; apps: AppSlug[] } {
  const { solution: own, picked } = resolveComposition(space);
  const needs = (one: AppSlug) => requiresTransitively(one).has(slug);
  const isOfSolution = own && getSolution(own)!.apps.some((one) => one === slug || needs(one));
  return { solution: isOfSolution ? own : null, apps: picked.filter((one) => one !== slug && needs(one)) };
}

/** Apps that nobody can choose now: switched off, or in need of one that is. */
export function unavailableApps({ disabledApps }: CatalogAvailability): Set<AppSlug> {
  const isOff = (slug: AppSlug) => disabledApps.includes(slug);
  return new Set(APP_SLUGS.filter((slug) => isOff(slug) || [...requiresTransitively(slug)].some(isOff)));
}

/** Dollars in Congolese francs, to the nearest hundred. */
export const cdfOf = (usd: number, rate = PRICING.usdToCdf): number => Math.round((usd * rate) / 100) * 100;
