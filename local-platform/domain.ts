import type { LookupOption } from "../src/contract/fields";
import type { LookupKind } from "../src/contract/lookup";
import type { OfflineReviewKind } from "../src/contract/offlineReview";
import type { PreloadKind } from "../src/contract/preload";
import type { OfflineRule } from "./offline";
import type { Space } from "./people";
import type { AnyKind, Link } from "./records";
import type { Route } from "./routes";
import type { Sample } from "./sample";
import type { Row } from "./store";

/** All that one business domain adds to the platform. */
export type Domain = {
  slug?: string; // seeds its sample data; without one, its place in the list does
  app?: string; // a space without this app has none of its paths, and no sample data of it
  records?: AnyKind[]; // made by records()
  routes?: Route[]; // what fits no record
  links?: Link[]; // what other domains' records show of this one
  lookups?: Partial<Record<LookupKind, Lookup>>; // relation fields
  preload?: Partial<Record<PreloadKind, Preload>>; // what phones keep for offline use
  offline?: Partial<Record<OfflineReviewKind, OfflineRule>>; // money that they took without a network
  reports?: Record<string, (id: number, space: Space) => string[]>; // the lines of a PDF, by the report's name
  acts?: Record<string, (body: never, space: Space) => unknown>; // what somebody else does, for POST /control/do
  setup?(space: Space): void; // what each space has from its first day: journals, countries…
  sample?(space: Space, sample: Sample): void; // the domains listed before it are filled already
};

export type Lookup = {
  rows(space: Space): Row[];
  option(row: never, space: Space): Omit<LookupOption, "id">;
  filters?: Record<string, (row: never, space: Space) => unknown>;
  isBelow?(row: never, parentId: number, space: Space): boolean; // a province of that country
  create?(name: string, space: Space): Row;
};

/** Pages go by id, or by the key first if there is one. */
export type Preload = { rows(space: Space): { id: number }[]; key?(row: never): string };
