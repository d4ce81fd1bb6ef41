import { PRELOAD_PAGE_MAX, type PreloadKind, type PreloadPage } from "@/contract/preload";
import { tagged } from "./requests";

/** The most that is fetched of each kind. */
export const PRELOAD_LIMITS = { customers: 3000, products: 2000, invoices: 300 } satisfies Record<PreloadKind, number>;

type PageRecord = { ids: number[]; nextAfterId: number | null; nextAfterKey: string | null };
/** What was on the pages read, and their versions: the next run asks only for what is newer. */
export type PageRecords = { pages: Record<string, PageRecord>; etags: Record<string, string> };
export type Paged<Item> = PageRecords & { items: Item[]; isWhole: boolean };

/** Reads a kind page by page, up to its limit. `held`: its items on the phone; `former`: the records that go with them. */
export async function readPages<Item extends { id: number }>(
  space: string,
  kind: PreloadKind,
  held: Item[] | undefined,
  former: PageRecords,
): Promise<Paged<Item>> {
  const limit = PRELOAD_LIMITS[kind];
  const heldById = new Map(held?.map((item) => [item.id, item]));
  const items = new Map<number, Item>();
  const records: PageRecords = { pages: {}, etags: {} };
  let after = { key: "", id: 0 };

  while (true) {
    const size = Math.min(PRELOAD_PAGE_MAX, limit - items.size);
    const name = [kind, after.key, after.id, size].join(":");
    const { page, record, etag } = await readPage(pathOf(space, kind, after, size), {
      heldById,
      record: former.pages[name],
      etag: former.etags[name],
    });
    records.pages[name] = record;
    if (etag) records.etags[name] = etag;

    const before = items.size;
    for (const item of page) if (!items.has(item.id)) items.set(item.id, item);
    const { nextAfterId, nextAfterKey } = record;
    const isWhole = nextAfterId === null || page.length === 0;
    const isStuck = items.size === before; // a cursor that doesn't move would be followed for ever
    if (isWhole || isStuck || items.size >= limit) return { ...records, items: [...items.values()], isWhole };
    after = { key: nextAfterKey ?? "", id: nextAfterId };
  }
}

const pathOf = (space: string, kind: PreloadKind, after: { key: string; id: number }, size: number) =>
  `/erp/${encodeURIComponent(space)}/preload/${kind}?${
    after.key && `afterKey=${encodeURIComponent(after.key)}&`
  }afterId=${after.id}&limit=${size}`;

type Known<Item> = { heldById: Map<number, Item>; record?: PageRecord; etag?: string };

/** An unchanged page comes from the phone, provided that all of it is still there. */
async function readPage<Item extends { id: number }>(path: string, { heldById, record, etag }: Known<Item>) {
  const kept = record?.ids.flatMap((id) => heldById.get(id) ?? []) ?? [];
  const isThere = kept.length === record?.ids.length;
  const answer = await tagged<PreloadPage<Item>>(path, isThere ? etag : undefined);
  if (answer === "same") return { page: kept, record: record!, etag };
  const { items, nextAfterId, nextAfterKey = null } = answer.body;
  return { page: items, record: { ids: items.map(({ id }) => id), nextAfterId, nextAfterKey }, etag: answer.etag };
}
