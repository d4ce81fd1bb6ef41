import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { signIn } from "./client";
import { startPlatform } from "./server";

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
before(async () => {
  app = await startPlatform(0);
  gerant = await signIn(app.origin, "gerant");
});
after(() => app.close());

test("a lookup narrows, searches and says whether there is more", async () => {
  const cases = [
    ["product?all=1", 2000, true],
    ["product?q=paracetamol", 20, true],
    ["product?q=paracetamol&limit=50", 50, true],
    ["product?q=art-0042", 1, false],
    ["product?ids=12%2C40%2C999999", 2, false],
    ["country-state?parent=1&all=1", 4, false],
    ["country-state?parent=2&all=1", 0, false],
    ["uom?all=1", 6, false],
    ["uom?parent=5&all=1", 2, false], // grams: what weighs
    ["tax?all=1&filter=sale", 3, false],
  ] as const;
  for (const [question, count, more] of cases) {
    const { body } = await gerant("GET", `lookup/${question}`);
    assert.deepEqual([question, body.items?.length, body.more], [question, count, more]);
  }
});

test("a customer is found by a number or a name as people type it", async () => {
  const { body } = await gerant("POST", "contacts", { name: "Aux Œufs d’Or", mobile: "+243 99 123 4567" });
  for (const typed of ["0991234567", "099 123 4567", "+243991234567", "99 1234", "oeufs d'or"])
    for (const path of ["contacts", "caisse/customers"]) {
      const { items } = (await gerant("GET", `${path}?q=${encodeURIComponent(typed)}`)).body;
      assert.ok(
        items.some(({ id }: { id: number }) => id === body.id),
        `${path}: ${typed}`,
      );
    }
});

test("what the contract refuses is refused", async () => {
  const refused = ["country-state?all=1", "uom?filter=sale", "product?limit=51", `product?q=${"a".repeat(101)}`];
  for (const question of refused) assert.equal((await gerant("GET", `lookup/${question}`)).status, 422, question);
  assert.equal((await gerant("POST", "lookup/product", { name: "Savon" })).status, 404);
  assert.equal((await gerant("POST", "lookup/partner-category", { name: " " })).status, 422);
});

test("a record created from its name is an option at once", async () => {
  const { body } = await gerant("POST", "lookup/partner-category", { name: " Grossistes " });
  assert.equal(body.label, "Grossistes");
  assert.deepEqual((await gerant("GET", "lookup/partner-category?q=grossistes")).body.items, [body]);
});
