// What phones fetch ahead for offline use, page by page.
import type { PreloadKind, PreloadPage } from "../src/contract/preload";
import { preloadQuerySchema } from "../src/contract/preloadQuery";
import type { Domain } from "./domain";
import { notFound } from "./refusals";
import { get, type Route } from "./routes";

export function preloadRoutes(domains: Domain[]): Route[] {
  const preloads: NonNullable<Domain["preload"]> = Object.assign({}, ...domains.map(({ preload }) => preload));
  return [
    get("preload/:kind", preloadQuerySchema, ({ afterKey = "", afterId, limit }, { space, params }) => {
      const { rows, key = () => "" } = preloads[params.kind as PreloadKind] ?? notFound();
      const all = rows(space).map((row) => ({ row, id: row.id, key: key(row as never) }));
      all.sort((a, b) => compare(a.key, b.key) || a.id - b.id);
      const left = all.filter((one) => (compare(one.key, afterKey) || one.id - afterId) > 0);
      const page = left.slice(0, limit);
      const last = left.length > limit ? page.at(-1) : undefined;
      const answer: PreloadPage<{ id: number }> = {
        items: page.map(({ row }) => row),
        nextAfterId: last?.id ?? null,
        nextAfterKey: last?.key || null,
      };
      return answer;
    }),
  ];
}
const compare = (a: string, b: string) => (a === b ? 0 : a < b ? -1 : 1);
