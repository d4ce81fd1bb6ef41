import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import type { AccueilDashboard, AccueilHome } from "../../src/contract/accueil";
import { signIn } from "../client";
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
