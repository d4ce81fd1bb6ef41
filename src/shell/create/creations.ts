import type { ErpContext } from "@/contract/fields";
import type { DomainManifest } from "@/shell/domains/manifests";
import { visibleDomain } from "@/shell/domains/registry";

type Action = NonNullable<ErpContext["create"]>[number];
export type Creation = {
  domain: string;
  labelKey: string;
  path: string; // below /erp/<space>/
  network: "queue" | "required";
  action: Action; // what the space must allow
};
export type OfferedCreation = Creation & { manifest: DomainManifest };

const creation = (action: Action, label: string, path: string, network: Creation["network"] = "queue"): Creation => {
  const domain = path.split(/[/?]/)[0]!;
  return { domain, labelKey: `erp.${domain}.${label}`, path, network, action };
};

/** What can be made from the home, in order. */
export const CREATIONS: Creation[] = [
  creation("invoice", "list.new", "facturation/nouveau"),
  creation("quotation", "list.new", "ventes/nouveau"),
  creation("lead", "pipeline.new", "crm/nouveau"),
  creation("purchase", "list.new", "achats/nouveau"),
  creation("expense", "home.newLong", "depenses/nouveau"),
  creation("timesheet", "week.add", "feuilles-de-temps/saisir"),
  creation("leave", "home.request", "conges/nouveau", "required"),
  creation("todo", "new", "todo?nouveau=1", "required"),
  creation("contact", "list.new", "contacts/nouveau"),
];

/** Those of the domains that a space offers. `allowed`: what its ERP lets one make; all, while it hasn't said. */
export const creationsIn = (domains: DomainManifest[], allowed?: Action[]): OfferedCreation[] =>
  CREATIONS.flatMap((one) => {
    const manifest = visibleDomain(one.domain, domains);
    return manifest && (!allowed || allowed.includes(one.action)) ? [{ ...one, manifest }] : [];
  });

export const hasCreations = (domains: DomainManifest[], allowed?: Action[]): boolean =>
  creationsIn(domains, allowed).length > 0;
