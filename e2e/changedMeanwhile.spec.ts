// What somebody decides on is what their screen shows: where a colleague has changed it, that is told, and nothing is sent.
import { signIn as requestsAs } from "../local-platform/client";
import { inSheet, sent, signIn } from "./app";
import { controls, expect, test } from "./test";

type Requests = Awaited<ReturnType<typeof requestsAs>>;
type Decided = { address: string; change(): Promise<unknown> };
type Document = { make(space: Requests, author: Requests): Promise<Decided>; button: string; changed: RegExp };

const free = (priceUnit: number) => [{ label: "Consultation", quantity: 1, priceUnit, taxIds: [] }];
const goods = (priceUnit: number) => [{ productId: 3, quantity: 1, priceUnit }];

/** A document with a line of 100 dollars, and a colleague who makes it 900, or changes something else. */
const priced =
  (path: string, rest: object, lines: typeof free | typeof goods, other?: object) => async (space: Requests) => {
    const { id } = (await space("POST", path, { ...rest, lines: lines(100) })).body;
    const change = async () => {
      const { writeDate, lines: stored } = (await space("GET", `${path}/${id}`)).body;
      const [line] = lines(900);
      const changes = other ?? { lines: [{ ...line, id: stored[0].id }] };
      const { status } = await space("PATCH", `${path}/${id}`, { writeDate, ...changes });
      expect(status).toBe(200);
    };
    return { address: `${path.split("/")[0]}/${id}`, change };
  };

/** A report whose author takes it back, writes another amount, and submits it again. */
async function report(space: Requests, author: Requests): Promise<Decided> {
  const { id } = (await space("GET", "depenses/approvals")).body.items[0];
  const change = async () => {
    const { expenses } = (await space("GET", `depenses/reports/${id}`)).body;
    await author("POST", `depenses/reports/${id}/draft`);
    const { writeDate } = (await author("GET", `depenses/expenses/${expenses[0].id}`)).body;
    await author("PATCH", `depenses/expenses/${expenses[0].id}`, { writeDate, amount: 900, quantity: 1 });
    const ids = expenses.map((expense: { id: number }) => expense.id);
    expect((await author("POST", "depenses/expenses/submit", { ids })).status).toBe(204);
  };
  return { address: `depenses/rapport/${id}`, change };
}

const DOCUMENTS: Record<string, Document> = {
  invoice: {
    make: priced("facturation/invoices", { partnerId: 12 }, free),
    button: "Valider la facture",
    changed: /900,00/,
  },
  "another customer's invoice": {
    make: priced("facturation/invoices", { partnerId: 12 }, free, { partnerId: 13 }),
    button: "Valider la facture",
    changed: /Fiston Nsimba/,
  },
  "an invoice's unit": {
    make: priced("facturation/invoices", { partnerId: 12 }, free, { lines: [{ ...free(100)[0], uomId: 2 }] }),
    button: "Valider la facture",
    changed: /^Boîte de 10$/,
  },
  quotation: {
    make: priced("ventes/orders", { partnerId: 12 }, goods),
    button: "Confirmer la commande",
    changed: /900,00/,
  },
  purchase: {
    make: priced("achats/orders", { vendorId: 12 }, goods),
    button: "Confirmer la commande",
    changed: /900,00/,
  },
  "expense report": { make: report, button: "Valider le rapport", changed: /^900\sFC$/ },
};
const decided = () => sent(/\/(post|confirm|approve)$/);

for (const [name, { make, button, changed }] of Object.entries(DOCUMENTS))
  test(`${name}: what a colleague changed is shown before it is decided`, async ({ page, baseURL }) => {
    const { address, change } = await make(
      await requestsAs(baseURL!, "gerant"),
      await requestsAs(baseURL!, "caissier"),
    );
    await signIn(page, "gerant", address);
    const decide = async () => {
      await expect(page.getByRole("dialog")).toBeHidden();
      await page.getByRole("button", { name: button }).click();
      await inSheet(page, button);
    };
    await page.getByRole("button", { name: button }).click();
    await change();
    await inSheet(page, button);
    await expect(page.getByText(/^Ce document a été modifié entre-temps/)).toBeVisible();
    await expect(page.getByText(changed).first()).toBeVisible();
    expect(await decided()).toEqual([]);

    // Its answer is lost, and so is what is read after it: pressed again, it is the same decision.
    await controls.fault("/(post|confirm|approve)$", "lost", { method: "POST" });
    let network: "good" | "lost" | "back" = "good";
    await page.route(/\/api\/erp\/[^?]*\/\d+(\/\w+)?$/, async (route) => {
      const isRead = route.request().method() === "GET";
      if (!isRead && network === "good") network = "lost";
      if (!isRead || network !== "lost") await route.continue();
    });
    await decide();
    await expect(page.getByText(/ne répond pas/)).toBeVisible();
    network = "back";
    await decide();
    await expect(page.getByText(/ne répond pas/)).toBeHidden();
    await expect(page.getByRole("button", { name: button })).toBeHidden();
    expect(await decided()).toEqual([200, 409]);
  });

test("an invoice that a colleague took back after a lost answer isn't told as validated", async ({ page, baseURL }) => {
  const space = await requestsAs(baseURL!, "gerant");
  const { id } = (await space("POST", "facturation/invoices", { partnerId: 12, lines: free(100) })).body;
  await signIn(page, "gerant", `facturation/${id}`);
  await page.getByRole("button", { name: "Valider la facture" }).click();
  await controls.fault("/post$", "lost", { method: "POST" });
  await page.route(
    `**/invoices/${id}/post`,
    async (route) => {
      await page.route(`**/invoices/${id}`, (read) => read.abort()); // it isn't seen as validated either
      await route.continue();
    },
    { times: 1 },
  );
  await inSheet(page, "Valider la facture");
  await expect(page.getByText(/ne répond pas/)).toBeVisible();
  await space("POST", `facturation/invoices/${id}/draft`, {});
  await page.unroute(`**/invoices/${id}`);
  await expect(page.getByRole("dialog")).toBeHidden();
  await page.getByRole("button", { name: "Valider la facture" }).click();
  await inSheet(page, "Valider la facture");
  await expect(page.getByText(/Facture FAC.* validée\./)).toBeVisible();
  expect(await decided()).toEqual([200, 409, 200]);
});

test("a reorder rule that a colleague changed orders nothing until its new quantity was seen", async ({
  page,
  baseURL,
}) => {
  const space = await requestsAs(baseURL!, "gerant");
  const [rule] = (await space("GET", "stock/orderpoints?filter=to_order&limit=1")).body.items;
  await signIn(page, "gerant", "stock/reappro");
  await page.getByRole("button", { name: RegExp(rule.product) }).click();
  await expect(page.getByRole("button", { name: `Commander ${rule.toOrder} ${rule.uom}` })).toBeEnabled();
  await space("PATCH", `stock/orderpoints/${rule.id}`, { writeDate: rule.writeDate, toOrder: 500 });
  await inSheet(page, /^Commander/);
  await expect(page.getByText(/^Ce document a été modifié entre-temps/)).toBeVisible();
  expect(await sent(/replenish$/)).toEqual([]);

  await controls.fault("/replenish$", "lost", { method: "POST" });
  await inSheet(page, /^Commander 500/);
  await expect(page.getByText(/ne répond pas/)).toBeVisible();
  await inSheet(page, /^Commander 500/);
  await expect(page.getByText("1 réassort préparé : confirmez le document créé.")).toBeVisible();
  expect(await sent(/replenish$/)).toEqual([200, 409]);
});

test("a reorder rule that a colleague lowered to nothing isn't offered any more", async ({ page, baseURL }) => {
  const space = await requestsAs(baseURL!, "gerant");
  const [rule] = (await space("GET", "stock/orderpoints?filter=to_order&limit=1")).body.items;
  await signIn(page, "gerant", "stock/reappro");
  await page.getByRole("button", { name: RegExp(rule.product) }).click();
  await expect(page.getByRole("button", { name: /^Commander \d+ Unité/ })).toBeEnabled();
  await space("PATCH", `stock/orderpoints/${rule.id}`, { writeDate: rule.writeDate, toOrder: 0 });
  await inSheet(page, /^Commander/);
  await expect(page.getByText(/^Il n'y a plus rien à commander/)).toBeVisible();
  await expect(page.getByRole("button", { name: /^Commander \d+ Unité/ })).toHaveCount(0);
  await expect(page.getByRole("dialog").getByText(rule.product)).toBeVisible();
});
