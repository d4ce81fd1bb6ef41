import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { en } from "./en";
import { fr, type Texts } from "./fr";

export type Locale = "fr" | "en";
export type { Texts };

/** No screen passes the spaces' domain to the two texts that name it, so it is written into them here. */
const withDomain = <Tree>(tree: Tree): Tree =>
  JSON.parse(JSON.stringify(tree).replaceAll("{domain}", SPACE_DOMAIN)) as Tree;

const complete = (texts: Texts): Texts => ({
  ...texts,
  errors: withDomain(texts.errors),
  app: { ...texts.app, ui: { ...texts.app.ui, placeholder: withDomain(texts.app.ui.placeholder) } },
});

export const MESSAGES: Record<Locale, Texts> = { fr: complete(fr), en: complete(en) };

/** The names of the domains that have texts of their own below `erp`. */
export const ERP_MESSAGE_DOMAINS = Object.keys(fr.erp) as (keyof Texts["erp"])[];
