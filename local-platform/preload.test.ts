import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn } from "./client";
import type { Domain } from "./domain";
import { DOMAINS } from "./domains";
import { startPlatform } from "./server";

const ROWS = [
  { id: 1, name: "c" },
  { id: 2, name: "a" },
  { id: 3, name: "b" },
  { id: 4, name: "a" },
];
const byId: Domain = { preload: { products: { rows: () => ROWS } } };
const byName: Domain = { preload: { invoices: { rows: () => ROWS, key: ({ name }: { name: string }) => name } } };

let app: Awaited<ReturnType<typeof startPlatform>>;
before(async () => {
  app = await startPlatform(0, [...DOMAINS, byId, byName]);
});
after(() => app.close());

test("pages lead to every row once, and an unknown kind is refused", async () => {
  const gerant = await signIn(app.origin, "gerant");
  async function idsOf(kind: string) {
    const ids: number[][] = [];
    let cursor = "";
    do {
      const { body } = await gerant("GET", `preload/${kind}?limit=3${cursor}`);
      ids.push(body.items.map(({ id }: { id: number }) => id));
      const key = body.nextAfterKey ? `&afterKey=${body.nextAfterKey}` : "";
      cursor = body.nextAfterId === null ? "" : `${key}&afterId=${body.nextAfterId}`;
    } while (cursor);
    return ids;
  }
  assert.deepEqual(await idsOf("products"), [[1, 2, 3], [4]]);
  assert.deepEqual(await idsOf("invoices"), [[2, 4, 3], [1]]);
  assert.equal((await gerant("GET", "preload/leads")).status, 404);
  assert.equal((await gerant("GET", "preload/products?limit=501")).status, 422);
});
