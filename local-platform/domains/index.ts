import type { Domain } from "../domain";
import { contactsDomain } from "./contacts";

/** In the order in which their sample data is made. */
export const DOMAINS: Domain[] = [contactsDomain];
