import type { LookupKind } from "./framework";
import type { Space } from "./people";
import type { AnyKind, Link, Lookup } from "./records";
import type { Route } from "./road";
import type { Sample } from "./sample";

/** All that one business domain adds to the platform. */
export type Domain = {
  records?: AnyKind[];
  routes?: Route[];
  lookups?: Partial<Record<LookupKind, Lookup>>;
  links?: Link[]; // shown on other domains' records
  preload?: Record<string, (space: Space) => { id: number }[]>; // what phones keep for offline use, by kind
  acts?: Record<string, (body: never, space: Space) => unknown>; // what somebody else does, for POST /control/do
  setup?(space: Space): void; // what each space has from its first day: journals, countries…
  app?: string; // sample data only for the spaces that have it
  sample?(space: Space, sample: Sample): void; // the domains listed before it are filled already
};
