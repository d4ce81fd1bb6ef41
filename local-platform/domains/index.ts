import type { Domain } from "../domain";
import { accueilDomain } from "./accueil";
import { chatterDomain } from "./chatter";
import { contactsDomain } from "./contacts";
import { productsDomain } from "./products";

/** In the order in which their sample data is made. */
export const DOMAINS: Domain[] = [contactsDomain, productsDomain, chatterDomain, accueilDomain];
