import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import type {
  AccountingEntry,
  AccountingJournal,
  AccountingOverview,
  InvoiceSummary,
} from "../../src/contract/facturation";
import type { ListPage } from "../../src/contract/fields";
import { signIn } from "../client";
import { startPlatform } from "../server";

const CDF_RATE = 2850;

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
before(async () => {
  app = await startPlatform(0);
  gerant = await signIn(app.origin, "gerant");
});
after(() => app.close());

async function allOf<Item>(path: string) {
  const items: Item[] = [];
  let page: ListPage<Item>;
  do {
    page = (await gerant("GET", `${path}${path.includes("?") ? "&" : "?"}limit=100&offset=${items.length}`)).body;
    items.push(...page.items);
  } while (items.length < page.total);
  return items;
}
const isNear = (one: number, other: number, name: string) =>
  assert.ok(Math.abs(one - other) < 0.05, `${name}: ${one} and ${other}`); // francs are rounded one by one

test("a journal's balance is the sum of its entries", async () => {
  const { journals } = (await gerant("GET", "facturation/accounting")).body as AccountingOverview;
  const treasury = journals.filter(({ balance }) => balance);
  assert.equal(treasury.length, 4);
  for (const { id, name, balance, pending } of treasury) {
    const entries = await allOf<AccountingEntry>(`facturation/accounting/journals/${id}`);
    const posted = entries.filter(({ state }) => state === "posted");
    const sum = posted.reduce(
      (total, { amount, direction }) => total + (direction === "out" ? -1 : 1) * amount.amount,
      0,
    );
    isNear(balance!.amount + pending!.amount, sum, name);
  }
});

test("what customers and vendors are said to owe is what their invoices leave to pay", async () => {
  const books = (await gerant("GET", "facturation/accounting")).body as AccountingOverview;
  const journalOf = (type: string) => books.journals.find((journal) => journal.type === type) as AccountingJournal;
  for (const [side, owed, type] of [
    ["customer", books.receivable, "sale"],
    ["vendor", books.payable, "purchase"],
  ] as const) {
    const documents = await allOf<InvoiceSummary>(`facturation/invoices?side=${side}`);
    const left = documents.filter(({ status, residual }) => status !== "draft" && residual.amount);
    const inDollars = ({ kind, residual: { amount, currency } }: InvoiceSummary) =>
      (kind === "refund" ? -amount : amount) / (currency === "CDF" ? CDF_RATE : 1);
    isNear(
      owed.amount,
      left.reduce((total, invoice) => total + inDollars(invoice), 0),
      side,
    );
    assert.deepEqual(journalOf(type).open, { count: left.length, amount: owed });
  }
});

test("who may not see the books is refused", async () => {
  const caissier = await signIn(app.origin, "caissier");
  for (const path of ["facturation/accounting", "facturation/accounting/journals/1"])
    assert.equal((await caissier("GET", path)).status, 403, path);
});
