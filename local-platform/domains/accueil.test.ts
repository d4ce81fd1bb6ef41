import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import type { AccueilDashboard, AccueilHome, DashboardSectionOf } from "../../src/contract/accueil";
import type { CaisseOrderRow } from "../../src/contract/caisse";
import type { InvoiceSummary } from "../../src/contract/facturation";
import { signIn } from "../client";
import { day } from "../clock";
import { startPlatform } from "../server";

let app: Awaited<ReturnType<typeof startPlatform>>;
let gerant: Awaited<ReturnType<typeof signIn>>;
before(async () => {
  app = await startPlatform(0);
  gerant = await signIn(app.origin, "gerant");
});
after(() => app.close());

test("the home counts as the lists do that it leads to", async () => {
  const home: AccueilHome = (await gerant("GET", "accueil")).body;
  const totalOf = async (path: string) => (await gerant("GET", path)).body.total;
  const invoices = home.kpis.find(({ key }) => key === "to_collect");
  assert.equal(invoices?.count, await totalOf("facturation/invoices?side=customer&filter=to_collect"));
  assert.equal(invoices?.late, await totalOf("facturation/invoices?side=customer&filter=overdue"));
  const short = home.kpis.find(({ key }) => key === "low_stock");
  assert.equal(short?.count, await totalOf("stock/orderpoints"));
  assert.equal(home.activities.overdue + home.activities.today, await totalOf("accueil/activites?filter=due"));
});

test("what is to collect counts in the space's own currency", async () => {
  const toCollect = async () => {
    const { kpis }: AccueilHome = (await gerant("GET", "accueil")).body;
    return kpis.find(({ key }) => key === "to_collect")!.money!.amount;
  };
  const before = await toCollect();
  const lines = [{ label: "Conseil", quantity: 1, priceUnit: 28_500, taxIds: [2] }];
  const { id } = (await gerant("POST", "facturation/invoices", { partnerId: 3, lines, currencyId: 2 })).body;
  await gerant("POST", `facturation/invoices/${id}/post`);
  assert.equal((await toCollect()) - before, 10);
});

test("a dashboard's first figures are those of the space's lists", async () => {
  const dashboard = async (app: string): Promise<AccueilDashboard> =>
    (await gerant("GET", `accueil/tableaux/${app}`)).body;
  async function listed<Row>(path: string): Promise<Row[]> {
    const rows: Row[] = [];
    for (let total = 1; rows.length < total; ) {
      const { body } = await gerant("GET", `${path}&limit=100&offset=${rows.length}`);
      rows.push(...body.items);
      total = body.total;
    }
    return rows;
  }
  const shown = ({ kpis }: AccueilDashboard) => kpis.map(({ value }) => Number(value?.replace(/[^\d-]/g, "")));
  const inDollars = (rows: { total: { amount: number; currency: string } }[]) =>
    rows.reduce((sum, { total: { amount, currency } }) => sum + (currency === "USD" ? amount : amount / 2850), 0);

  const till = await dashboard("point-de-vente");
  const tickets = await listed<CaisseOrderRow>("caisse/orders?filter=paid");
  assert.deepEqual(shown(till).slice(0, 2), [Math.round(inDollars(tickets)), tickets.length]);
  const best = till.sections.find(({ key }) => key === "share") as DashboardSectionOf<"bars">;
  assert.equal(
    (await gerant("GET", `lookup/product?q=${encodeURIComponent(best.rows[0]!.name)}`)).body.items.length,
    1,
  );

  const isRecent = ({ status, invoiceDate }: InvoiceSummary) =>
    !["draft", "cancel"].includes(status) && invoiceDate! > day(-30);
  const documents = (await listed<InvoiceSummary>("facturation/invoices?side=customer")).filter(isRecent);
  const [bills, refunds] = ["invoice", "refund"].map((kind) => documents.filter((one) => one.kind === kind));
  const [billed, , count, credited] = shown(await dashboard("facturation"));
  assert.deepEqual(
    [billed, count, credited],
    [Math.round(inDollars(bills!) - inDollars(refunds!)), bills!.length, refunds!.length],
  );
});

test("a dashboard counts over the period asked for, and opens to whom it is listed", async () => {
  const billed = async (period: string) => {
    const { kpis, period: chosen }: AccueilDashboard = (await gerant("GET", `accueil/tableaux/facturation${period}`))
      .body;
    return [chosen?.value, Number(kpis[0]?.value?.replace(/\D/g, ""))] as const;
  };
  const [month, quarter, year] = await Promise.all(["", "?period=90d", "?period=12m"].map(billed));
  assert.deepEqual([month![0], quarter![0], year![0]], ["30d", "90d", "12m"]);
  assert.ok(0 < month![1] && month![1] < quarter![1] && quarter![1] < year![1]);

  const caissier = await signIn(app.origin, "caissier");
  const { body } = await caissier("GET", "accueil/tableaux");
  assert.deepEqual(body, [{ app: "point-de-vente" }]);
  assert.equal((await caissier("GET", "accueil/tableaux/facturation")).body.code, "not_found");
});
