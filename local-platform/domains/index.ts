import type { Domain } from "../domain";
import { notificationsDomain } from "../notifications";
import { accountingDomain } from "./accounting";
import { achatsDomain } from "./achats";
import { agendaDomain } from "./agenda";
import { caisseDomain } from "./caisse";
import { chatterDomain } from "./chatter";
import { congesDomain } from "./conges";
import { contactsDomain } from "./contacts";
import { crmDomain } from "./crm";
import { depensesDomain } from "./depenses";
import { discussionsDomain } from "./discussions";
import { employesDomain } from "./employes";
import { fabricationDomain } from "./fabrication";
import { fabricationBomsDomain } from "./fabricationBoms";
import { facturationDomain } from "./facturation";
import { timesheetsDomain } from "./feuilles-de-temps";
import { operationLinksDomain } from "./operationLinks";
import { productsDomain } from "./products";
import { projetsDomain } from "./projets";
import { recrutementDomain } from "./recrutement";
import { reorderRulesDomain } from "./reorderRules";
import { scrapsDomain } from "./scraps";
import { siteWebDomain } from "./siteWeb";
import { stockDomain } from "./stock";
import { stockCountsDomain } from "./stockCounts";
import { stockProductsDomain } from "./stockProducts";
import { todoDomain } from "./todo";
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
  stockDomain,
  reorderRulesDomain,
  stockCountsDomain,
  stockProductsDomain,
  scrapsDomain,
  todoDomain,
  agendaDomain,
  discussionsDomain,
  employesDomain,
  congesDomain,
  projetsDomain,
  timesheetsDomain,
  depensesDomain,
  caisseDomain,
  siteWebDomain,
  fabricationBomsDomain,
  fabricationDomain,
  recrutementDomain,
  operationLinksDomain,
];
