import type { Domain } from "../domain";
import { notificationsDomain } from "../notifications";
import { accountingDomain } from "./accounting";
import { achatsDomain } from "./achats";
import { chatterDomain } from "./chatter";
import { contactsDomain } from "./contacts";
import { crmDomain } from "./crm";
import { facturationDomain } from "./facturation";
import { productsDomain } from "./products";
import { ventesDomain } from "./ventes";

/** In the order in which their sample data is made. */
export const DOMAINS: Domain[] = [
  contactsDomain,
  productsDomain,
  facturationDomain,
  ventesDomain,
  achatsDomain,
  crmDomain,
  accountingDomain,
  chatterDomain,
  notificationsDomain,
];
