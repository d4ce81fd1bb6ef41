// The choices of relation fields.
import {
  ERP_LOOKUP_ALL_MAX,
  ERP_LOOKUP_PARENT_REQUIRED,
  erpLookupCreateSchema,
  erpLookupFiltersOf,
  erpLookupQuerySchema,
  type LookupKind,
  type LookupPage,
} from "../src/contract/lookup";
import type { Domain, Lookup } from "./domain";
import { matching } from "./lists";
import type { Space } from "./people";
import { invalid, notFound } from "./refusals";
import { get, post, type Route } from "./routes";
import type { Row } from "./store";

export function lookupRoutes(domains: Domain[]): Route[] {
  const lookups: NonNullable<Domain["lookups"]> = Object.assign({}, ...domains.map((domain) => domain.lookups));
  const lookupOf = (kind = "") => lookups[kind as LookupKind] ?? notFound();
  const refused = (path: string) => invalid({ path, message: "validation_failed" });
  return [
    get(
      "lookup/:kind",
      erpLookupQuerySchema,
      ({ all, ids, q, filter, parent, limit }, { space, params }): LookupPage => {
        const kind = params.kind as LookupKind;
        const lookup = lookupOf(kind);
        const optionOf = optionBy(lookup, space);
        const rows = lookup.rows(space);
        if (ids?.length) return { items: rows.filter(({ id }) => ids.includes(id)).map(optionOf), more: false };
        if (filter && !erpLookupFiltersOf(kind).includes(filter)) refused("filter");
        if (!parent && ERP_LOOKUP_PARENT_REQUIRED.includes(kind)) refused("parent");
        const below = parent ? rows.filter((row) => lookup.isBelow?.(row as never, parent, space)) : rows;
        const search = (row: Row) => [optionOf(row).label, optionOf(row).detail];
        const passes = filter ? lookup.filters![filter]! : () => true;
        const offered = below.filter((row) => passes(row as never, space));
        const found = matching(offered, { q }, { search });
        const most = all ? ERP_LOOKUP_ALL_MAX : limit;
        return { items: found.slice(0, most).map(optionOf), more: found.length > most };
      },
    ),
    post("lookup/:kind", erpLookupCreateSchema, ({ name }, { space, params }) => {
      const lookup = lookupOf(params.kind);
      return optionBy(lookup, space)(lookup.create?.(name, space) ?? notFound());
    }),
  ];
}

const optionBy = (lookup: Lookup, space: Space) => (row: Row) => ({
  id: row.id,
  ...lookup.option(row as never, space),
});
