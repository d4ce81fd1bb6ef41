import type { Href } from "expo-router";
import type { DomainManifest, MenuEntry, MenuSection, Right } from "@/shell/domains/manifests";
import type { TopScreen } from "@/shell/navigation/tabs";

const DASHBOARD_ROUTE = "/erp/[space]/accueil/tableau/[app]";

/** The menu's own entry, for a domain that has a dashboard. */
export const dashboardEntry = (app: string): MenuEntry => ({
  key: "dashboard",
  labelKey: "app.coque.menu.dashboard",
  route: DASHBOARD_ROUTE,
  params: { app },
});

/** "erp/[space]/facturation/index" → "/erp/[space]/facturation" */
export const routeOfName = (name: string): string => `/${name.replace(/(^|\/)index$/, "")}`;

export const entryHref = ({ route, params }: MenuEntry, space: string): Href =>
  ({ pathname: route, params: { ...params, space } }) as unknown as Href;

/** The entries that pass; a section without any goes. */
export const sectionsWith = (sections: MenuSection[], passes: (entry: MenuEntry) => boolean): MenuSection[] =>
  sections
    .map((section) => ({ ...section, entries: section.entries.filter(passes) }))
    .filter(({ entries }) => entries.length);

/** What the space has the app for, and the person the right. */
export const visibleSections = (
  { menu }: DomainManifest,
  apps: string[],
  holds: (right: Right) => boolean,
): MenuSection[] =>
  sectionsWith(menu, ({ app, requires }) => (!app || apps.includes(app)) && (!requires || holds(requires)));

/** The entry that the screen shows: the one that names most of its parameters, else the one that names none. */
export function activeEntryKey(sections: Pick<MenuSection, "entries">[], top: TopScreen | null): string | null {
  if (!top) return null;
  const route = routeOfName(top.name);
  const here = sections.flatMap(({ entries }) => entries).filter((entry) => entry.route === route);
  const sizeOf = ({ params }: MenuEntry) => Object.keys(params ?? {}).length;
  const fits = ({ params = {} }: MenuEntry) =>
    Object.entries(params).every(([name, value]) => top.params[name] === value);
  const [best] = here.filter((entry) => sizeOf(entry) > 0 && fits(entry)).sort((a, b) => sizeOf(b) - sizeOf(a));
  return (best ?? here.find((entry) => sizeOf(entry) === 0))?.key ?? null;
}
