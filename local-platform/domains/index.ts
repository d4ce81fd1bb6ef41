import type { Domain } from "../domain";
import { contactsDomain } from "./contacts";

/** In the order in which their sample data is made, each from a seed that is its name. */
export const DOMAINS: Record<string, Domain> = { contacts: contactsDomain };
