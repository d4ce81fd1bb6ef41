import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { en } from "./en";
import { fr, type Texts } from "./fr";

export type Locale = "fr" | "en";
export type { Texts };

const withDomain = <Tree>(tree: Tree): Tree =>
  JSON.parse(JSON.stringify(tree).replaceAll("{domain}", SPACE_DOMAIN)) as Tree;

/** No screen passes the spaces' domain to the texts that name it, so it is written into them here, once. */
const complete = ({ account, admin, errors, erp, app, ...others }: Texts): Texts => ({
  ...others,
  ...withDomain({ account, admin, errors }),
  erp: { ...erp, ...withDomain({ admin: erp.admin }) },
  app: { ...app, ...withDomain({ onboarding: app.onboarding, ui: app.ui }) },
});

export const MESSAGES: Record<Locale, Texts> = { fr: complete(fr), en: complete(en) };

/** The names of the domains that have texts of their own below `erp`. */
export const ERP_MESSAGE_DOMAINS = Object.keys(fr.erp) as (keyof Texts["erp"])[];
