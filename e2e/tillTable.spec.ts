import { signIn as requestsOf } from "../local-platform/client";
import { inSheet, isKept, rest, SPACE, signIn, untilKept } from "./app";
import { controls, expect, type Page, type Route, test } from "./test";

let gerant: Awaited<ReturnType<typeof requestsOf>>;
test.beforeEach(async ({ baseURL }) => {
  gerant = await requestsOf(baseURL!, "gerant"); // here the colleague, on a phone of their own
});

const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name });
const ordersAt = async (table: string): Promise<number[]> => {
  const { tables } = (await gerant("GET", "caisse/configs/3/floors")).body;
  return tables.find(({ name }: { name: string }) => name === table).orderIds;
};
/** What the colleague puts to an order, or makes of a new one. */
async function serve(
  tableId: number,
  qty: number,
  orderId?: number,
  price?: number,
  productId?: number,
): Promise<number> {
  const { session } = (await gerant("GET", "caisse/configs/3")).body;
  const { products } = (await gerant("GET", "caisse/configs/3/catalog")).body;
  const lines = [{ productId: productId ?? products[0].id, qty, price }];
  const body = { sessionId: session.id, lines, payments: [], tableId, customerCount: 0, draft: true, orderId };
  return (await gerant("POST", "caisse/orders", body)).body.id;
}
const inCart = (page: Page, count: number) =>
  expect(page.getByText(`Panier · ${count} article${count > 1 ? "s" : ""}`)).toBeVisible();
const add = (page: Page, index = 0) =>
  button(page, /^Ajouter /)
    .nth(index)
    .click();
async function openTable(page: Page, name: string): Promise<void> {
  await rest(page);
  await button(page, RegExp(`^Table ${name},`)).click();
}
const leave = (page: Page) => button(page, "Retour").click();
/** Signs in and puts a dish to table 1's order, which a colleague then closes. Opens the table again. */
async function addToAnOrderClosedElsewhere(page: Page): Promise<void> {
  const order = await serve(1, 2);
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await inCart(page, 2);
  await add(page, 1);
  await leave(page);

  await gerant("DELETE", `caisse/orders/${order}`);
  await openTable(page, "1");
}
/** Table 1 has three of a dish. One guest looks at what two of them come to. */
async function openAShare(page: Page): Promise<void> {
  await openTable(page, "1");
  await inCart(page, 3);
  await button(page, /^Panier · /).click();
  await button(page, /, 3 × /).click();
  await button(page, "Diminuer : Quantité").click();
  await inSheet(page, "Terminé");
  await inCart(page, 2);
  await button(page, /^Encaisser /).click();
  await expect(button(page, /^Valider · 30,62/)).toBeEnabled();
}
async function askAboutTheRest(page: Page): Promise<void> {
  await openAShare(page);
  await button(page, /^Valider · /).click();
}

test("an order kept at a table through a lost answer stands there once, grows, and is paid through another", async ({
  page,
}) => {
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await add(page);
  await controls.fault("caisse/orders$", "cut");
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 1")).toBeVisible({ timeout: 15_000 });
  await expect(button(page, /^Table 1, 1 commande/)).toBeVisible();
  const [order, ...others] = await ordersAt("1");
  expect(others).toEqual([]);

  await openTable(page, "1");
  await inCart(page, 1);
  await add(page, 1);
  await button(page, "Garder à la table").click();
  await expect(button(page, /^Table 1, 1 commande/)).toBeVisible();
  expect(await ordersAt("1")).toEqual([order]);

  await openTable(page, "1");
  await button(page, /^Encaisser /).click();
  await controls.fault("caisse/orders$", "cut");
  await button(page, /^Valider · /).click();
  await expect(page.getByText("Vente enregistrée", { exact: true })).toBeVisible({ timeout: 15_000 });
  await button(page, "Retour à la salle").click();
  await expect(button(page, /^Table 1, Libre/)).toBeVisible();
  const { body } = await gerant("GET", `caisse/orders/${order}`);
  expect([body.state, body.lines.length]).toEqual(["paid", 2]);
});

test("a table is charged and kept as it is now, not as this phone saw it last", async ({ page }) => {
  const order = await serve(1, 2);
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await inCart(page, 2);
  await leave(page);

  await serve(1, 5, order);
  await controls.fault(`caisse/orders/${order}$`, { delay: 3000 }, { method: "GET" });
  await openTable(page, "1");
  await expect(page.getByText("Chargement de la commande…").first()).toBeVisible();
  await expect(button(page, /^Encaisser /)).toBeDisabled();
  await expect(button(page, "Garder à la table")).toBeDisabled();
  await inCart(page, 5);
  await expect(button(page, /^Encaisser /)).toBeEnabled();
  await leave(page);

  await serve(1, 7, order);
  await controls.fault(`caisse/orders/${order}$`, { status: 503, code: "error" }, { method: "GET", times: 3 });
  await openTable(page, "1");
  await expect(button(page, "Réessayer")).toBeVisible({ timeout: 15_000 });
  await expect(button(page, /^Encaisser /)).toBeDisabled();
  await button(page, "Réessayer").click();
  await inCart(page, 7);
});

test("no order takes the place of unsent lines unless the waiter says so", async ({ page }) => {
  const orders = [await serve(1, 2), await serve(1, 4)];
  const open = async (which: string) => {
    await openTable(page, "1");
    await button(page, which).click();
  };
  await signIn(page, "gerant", "caisse/3/salle");
  await open("Commande 1");
  await inCart(page, 2);
  await add(page, 1);
  await leave(page);

  await open("Commande 2");
  await button(page, "Revenir à l'autre commande").click();
  await inCart(page, 3);
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 1")).toBeVisible();
  expect((await gerant("GET", `caisse/orders/${orders[0]}`)).body.lines).toHaveLength(2);

  await open("Commande 1");
  await inCart(page, 3);
  await add(page);
  await leave(page);
  await open("Nouvelle commande");
  await button(page, "Abandonner").click();
  await expect(page.getByText("Panier vide")).toBeVisible();
  expect(await ordersAt("1")).toEqual(orders);

  await add(page);
  await leave(page);
  await open("Commande 2");
  await expect(page.getByRole("dialog").getByText(/^Abandonner la nouvelle commande/)).toBeVisible();
  await button(page, "Revenir à la nouvelle commande").click();
  await inCart(page, 1);
  await button(page, "Garder à la table").click();
  await expect(button(page, /^Table 1, 3 commandes/)).toBeVisible();
});

test("of several bills at a table each shows what it comes to", async ({ page }) => {
  const [first, second] = [await serve(1, 2, undefined, 10), await serve(1, 3, undefined, 10)];
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await expect(button(page, /^Commande 1, 20,00/)).toBeVisible();
  await expect(button(page, /^Commande 2, 30,00/)).toBeVisible();
  await button(page, "Fermer").click();
  await gerant("DELETE", `caisse/orders/${first}`);
  await serve(1, 4, undefined, 10);
  await page.reload();
  await expect(button(page, /^Table 1, 2 commandes, 70,00/)).toBeVisible(); // until then it is the phone's copy
  await openTable(page, "1");
  await button(page, /^Commande 1, 30,00/).click();
  await inCart(page, 3);
  await expect(page).toHaveURL(RegExp(`order=${second}`));
});

test("an order closed elsewhere leaves no dead cart at its table", async ({ page }) => {
  await addToAnOrderClosedElsewhere(page);
  await expect(page.getByRole("dialog").getByText(/déjà été encaissée ou fermée/)).toBeVisible();
  await button(page, "Vider le panier").click();
  await add(page);
  await button(page, "Garder à la table").click();
  await expect(button(page, /^Table 1, 1 commande/)).toBeVisible();

  const [next] = await ordersAt("1");
  await openTable(page, "1");
  await inCart(page, 1);
  await add(page, 1);
  await page.goto(`/erp/${SPACE}/caisse/3/commande/${next}`);
  await button(page, "Annuler la commande").click();
  await inSheet(page, "Annuler la commande");
  await expect(page.getByText("Commande annulée")).toBeVisible();
  await expect.poll(() => isKept(page, `"orderId":${next}`)).toBe(false);
  await page.goto(`/erp/${SPACE}/caisse/3/salle`);
  await button(page, /^Table 1, Libre/).click();
  await expect(page.getByText("Panier vide")).toBeVisible();
});

test("what was put to an order that a colleague charged meanwhile becomes a new one", async ({ page }) => {
  await addToAnOrderClosedElsewhere(page);
  await button(page, "En faire une nouvelle commande").click();
  await inCart(page, 1);
  await button(page, "Garder à la table").click();
  await expect(button(page, /^Table 1, 1 commande/)).toBeVisible();
  const [next] = await ordersAt("1");
  const { lines } = (await gerant("GET", `caisse/orders/${next}`)).body;
  expect(lines.map(({ qty }: { qty: number }) => qty)).toEqual([1]);

  // The colleague had the same dish put to it: what was refused here isn't that one.
  await openTable(page, "1");
  await inCart(page, 1);
  await add(page, 1);
  const [{ productId }] = lines;
  await serve(1, 2, next, undefined, productId);
  await gerant("DELETE", `caisse/orders/${next}`);
  await button(page, "Garder à la table").click();
  await button(page, "En faire une nouvelle commande").click();
  await inCart(page, 1);
});

test("a kept order that is emptied here stays at its table, and the waiter reads it", async ({ page }) => {
  const order = await serve(1, 2);
  const stays = /La commande gardée reste à la table/;
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await button(page, /^Panier · 2/).click();
  await button(page, "Vider le panier").click();
  await expect(page.getByRole("dialog").getByText(stays)).toBeVisible();
  await button(page, "Garder le panier").click();
  await page.getByRole("dialog").getByRole("button", { name: / × / }).click();
  await button(page, "Retirer du panier").click();
  await expect(page.getByText("Panier vide")).toBeVisible();
  await expect(page.getByText(stays)).toBeVisible();
  expect(await ordersAt("1")).toEqual([order]);
});

test("an order that this phone never saw waits for the network, and for a sale on its way", async ({
  page,
  context,
}) => {
  const order = await serve(1, 2);
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "3"); // the catalogue comes to the phone
  await expect(button(page, /^Ajouter /).first()).toBeVisible();
  await leave(page);
  await context.setOffline(true);
  await openTable(page, "1");
  await expect(page.getByText(/pas encore été lue sur ce téléphone/)).toBeVisible();
  await button(page, "Retour à la salle").click();
  await openTable(page, "1");
  await add(page);
  await expect(page.getByText("Panier vide")).toBeVisible();
  await context.setOffline(false);
  await inCart(page, 2);

  await add(page, 1);
  await controls.fault("caisse/orders$", { delay: 4000 }, { method: "POST" });
  await leave(page);
  await expect(button(page, /^Table 1, 1 commande, À garder, /)).toBeVisible();
  await openTable(page, "1");
  await button(page, "Garder à la table").click();
  await leave(page);
  await expect(button(page, /^Table 1, 1 commande, \d/)).toBeVisible(); // it is on its way
  await openTable(page, "1");
  await inCart(page, 3);
  await expect(button(page, /^Encaisser /)).toBeEnabled({ timeout: 15_000 });
  await inCart(page, 3);
  expect(await ordersAt("1")).toEqual([order]);
});

test("an order that a colleague adds to while it lies open here is charged whole", async ({ page }) => {
  await page.clock.install();
  const order = await serve(1, 2);
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await inCart(page, 2);
  await serve(1, 5, order);
  await page.clock.fastForward(16_000);
  await inCart(page, 5);

  await add(page, 1);
  await serve(1, 7, order);
  await page.clock.fastForward(16_000);
  await expect(page.getByText(/a changé entre-temps/)).toBeVisible();
  await inCart(page, 8);
});

test("what a colleague puts to an order meanwhile is neither lost nor charged unseen", async ({ page }) => {
  const order = await serve(1, 2);
  const stands = async () => {
    const { body } = await gerant("GET", `caisse/orders/${order}`);
    return [body.state, ...body.lines.map(({ qty }: { qty: number }) => qty)];
  };
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await inCart(page, 2);
  await add(page, 1);
  await serve(1, 5, order);
  await button(page, "Garder à la table").click();
  await expect(page.getByText(/^Pas encore gardée/)).toBeVisible();
  await inCart(page, 6);
  expect(await stands()).toEqual(["draft", 5]);
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 1")).toBeVisible();
  expect(await stands()).toEqual(["draft", 5, 1]);

  await openTable(page, "1");
  await inCart(page, 6);
  const isRead = page.waitForResponse(RegExp(`orders/${order}$`));
  await button(page, /^Encaisser /).click();
  await isRead;
  await expect(button(page, /^Valider · /)).toBeEnabled();
  await serve(1, 8, order);
  await button(page, /^Valider · /).click();
  await expect(page.getByText(/^Rien n'est encaissé/)).toBeVisible();
  expect(await stands()).toEqual(["draft", 8]);
  await button(page, /^Valider · /).click();
  await expect(page.getByText("Vente enregistrée")).toBeVisible();
  expect(await stands()).toEqual(["paid", 8]);
});

for (const isAway of [true, false])
  test(`an order whose sending broke off undoes nothing of a colleague's, ${isAway ? "without" : "with"} a network`, async ({
    page,
    context,
  }) => {
    const order = await serve(1, 2);
    await signIn(page, "gerant", "caisse/3/salle");
    await openTable(page, "1");
    await inCart(page, 2);
    await add(page, 1);
    const breakOff = async (route: Route) => {
      await serve(1, 5, order);
      await context.setOffline(isAway);
      await route.abort();
    };
    await context.route("**/caisse/orders", breakOff, { times: 1 });
    await button(page, "Garder à la table").click();
    await expect(page.getByText(/^Le serveur ne répond pas/)).toBeVisible();
    await context.setOffline(false);
    await inCart(page, 6);
    await button(page, "Garder à la table").click();
    await expect(page.getByText("Commande gardée à la table 1")).toBeVisible();
    const { body } = await gerant("GET", `caisse/orders/${order}`);
    expect(body.lines.map(({ qty }: { qty: number }) => qty)).toEqual([5, 1]);
  });

test("an order that was just being kept when the app ended is not sent again over a colleague's", async ({
  page,
  context,
}) => {
  const order = await serve(1, 2);
  const stands = async () =>
    (await gerant("GET", `caisse/orders/${order}`)).body.lines.map(({ qty }: { qty: number }) => qty);
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await inCart(page, 2);
  await add(page, 1);
  const isLeaving = page.waitForRequest(/caisse\/orders$/);
  await context.route("**/caisse/orders", () => undefined); // neither sent nor answered
  await button(page, "Garder à la table").click();
  await isLeaving;
  await page.goto("about:blank");
  await serve(1, 5, order);
  await context.unroute("**/caisse/orders");

  await page.goto(`/erp/${SPACE}/caisse/3/salle`);
  await openTable(page, "1");
  await inCart(page, 6);
  expect(await stands()).toEqual([5]);
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 1")).toBeVisible();
  expect(await stands()).toEqual([5, 1]);
});

test("whoever is about to charge an order hears that it was closed elsewhere", async ({ page }) => {
  const order = await serve(1, 2);
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "1");
  await inCart(page, 2);
  await button(page, /^Encaisser /).click();
  await expect(button(page, /^Valider · /)).toBeEnabled();
  await gerant("DELETE", `caisse/orders/${order}`);
  await button(page, /^Valider · /).click();
  await expect(page.getByText("Le panier est vide.")).toBeVisible();
  await expect(page.getByText(/déjà été encaissée ou fermée/)).toBeVisible();
});

test("a guest who pays alone leaves the others' dishes due, unless the waiter says so", async ({ page }) => {
  const order = await serve(1, 3);
  await signIn(page, "gerant", "caisse/3/salle");
  await askAboutTheRest(page);
  await expect(page.getByText("15,31 $ de cette commande ne sont pas payés et seront supprimés.")).toBeVisible();
  await inSheet(page, "Retour");
  expect((await gerant("GET", `caisse/orders/${order}`)).body.state).toBe("draft");
  await rest(page);
  await button(page, /^Valider · /).click();
  await inSheet(page, "Encaisser et supprimer le reste");
  await expect(page.getByText("Vente enregistrée")).toBeVisible();
  expect((await gerant("GET", `caisse/orders/${order}`)).body.total.amount).toBe(30.62);
});

test("whoever doesn't charge a guest alone after all finds the others' dishes in the cart again", async ({ page }) => {
  const order = await serve(1, 3);
  await signIn(page, "gerant", "caisse/3/salle");
  await askAboutTheRest(page);
  await inSheet(page, "Retour");
  await rest(page);
  await leave(page);
  await expect(page.getByText("Le reste de la commande, 15,31 $, est revenu dans le panier.")).toBeVisible();
  await inCart(page, 3);
  await button(page, "Garder à la table").click();
  await expect(button(page, /^Table 1, 1 commande/)).toBeVisible();
  expect((await gerant("GET", `caisse/orders/${order}`)).body.lines.map(({ qty }: { qty: number }) => qty)).toEqual([
    3,
  ]);

  await askAboutTheRest(page);
  await untilKept(page, '"isShare":true');
  await page.goto(`/erp/${SPACE}/caisse/3/salle`); // the app was ended before an answer
  await openTable(page, "1");
  await inCart(page, 3);
});

test("a table is kept without what was taken off before a look at the payment only by whoever says so", async ({
  page,
}) => {
  const order = await serve(1, 3);
  await signIn(page, "gerant", "caisse/3/salle");
  const keepAfterALook = async (answer: string) => {
    await openAShare(page);
    await leave(page);
    await button(page, "Garder à la table").click();
    await expect(page.getByText("15,31 $ seront supprimés de la commande, sans paiement.")).toBeVisible();
    await inSheet(page, answer);
  };
  const isKeptWith = async (qty: number) => {
    await expect(button(page, /^Table 1, 1 commande/)).toBeVisible();
    expect((await gerant("GET", `caisse/orders/${order}`)).body.lines).toMatchObject([{ qty }]);
  };
  await keepAfterALook("Les remettre dans le panier");
  await inCart(page, 3);
  await rest(page);
  await button(page, "Garder à la table").click();
  await isKeptWith(3);
  await keepAfterALook("Garder et les supprimer");
  await isKeptWith(2);
});

test("a look at a guest's share leaves nothing behind once a colleague has charged the table", async ({ page }) => {
  const order = await serve(1, 3);
  await signIn(page, "gerant", "caisse/3/salle");
  await openAShare(page);
  await leave(page);
  await leave(page);
  await expect(button(page, /^Table 1, 1 commande, À garder, /)).toBeVisible();
  await gerant("DELETE", `caisse/orders/${order}`);
  await serve(1, 2); // the next guests
  await expect(button(page, /^Table 1, 1 commande, \d/)).toBeVisible({ timeout: 20_000 });
  await openTable(page, "1");
  await inCart(page, 2);
});

test("whoever is asked about the rest charges nothing that a colleague adds meanwhile", async ({ page }) => {
  await page.clock.install();
  const order = await serve(1, 3);
  await signIn(page, "gerant", "caisse/3/salle");
  await askAboutTheRest(page);
  const question = page.getByRole("dialog").getByText(/ne sont pas payés/);
  await expect(question).toBeVisible();
  await serve(1, 6, order);
  await page.clock.fastForward(16_000);
  await expect(question).toBeHidden();
  await expect(page.getByText(/a changé entre-temps/)).toBeVisible();
  await rest(page);
  await button(page, /^Valider · 76,56/).click();
  await expect(question).toBeVisible();
});

test("a waiter who went on reads which tables' orders weren't kept, whatever else is told meanwhile", async ({
  page,
  context,
}) => {
  await serve(1, 2);
  await serve(3, 2);
  await signIn(page, "gerant", "caisse/3/salle");
  const breakOff = async (route: Route) => {
    await page.waitForURL(/salle$/); // she has left the table
    await route.abort();
  };
  for (const table of ["1", "3"]) {
    await openTable(page, table);
    await inCart(page, 2);
    await add(page, 1);
    await context.route("**/caisse/orders", breakOff, { times: 1 });
    await button(page, "Garder à la table").click();
    await leave(page);
    await expect(page.getByText(RegExp(`^Commande pas gardée à la table ${table}`))).toBeVisible();
  }
  await openTable(page, "4");
  await add(page);
  await controls.fault("/caisse/orders$", { status: 422, code: "caisse_session_closed" }, { method: "POST" });
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Cette session de caisse est déjà fermée.")).toBeVisible();
  await leave(page); // she knew already
  await expect(page.getByText(/^Commande pas gardée à la table 4/)).toBeVisible();
  await openTable(page, "4");
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 4")).toBeVisible();
  await expect(page.getByText(/^Commande pas gardée à la table 3/)).toBeVisible();
  await button(page, "Fermer").click();
  await expect(page.getByText(/^Commande pas gardée à la table 1/)).toBeVisible();

  await openTable(page, "1");
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 1")).toBeVisible();
  await expect(page.getByText(/^Commande pas gardée/)).toBeHidden();
});

test("a table that a colleague has just taken gets no second order", async ({ page }) => {
  await signIn(page, "gerant", "caisse/3/salle");
  await expect(button(page, /^Table 1, Libre/)).toBeVisible();
  await serve(1, 2);
  await openTable(page, "1");
  await inCart(page, 2);
});

test("where only managers set prices, a cashier charges those that an order has, and sets none", async ({ page }) => {
  await controls.do("set-register", { space: SPACE, id: 3, changes: { priceControl: "managers" } });
  const order = await serve(1, 2, undefined, 12.34);
  await signIn(page, "caissier", "caisse/3/salle");
  await openTable(page, "1");
  await inCart(page, 2);
  await add(page);
  await inCart(page, 3);
  await button(page, /^Ajouter .* n° 12,/).click() /* sold at a price typed in */;
  await expect(page.getByText("Seul un responsable peut changer le prix à cette caisse.")).toBeVisible();
  await button(page, "Garder à la table").click();
  await expect(page.getByText("Commande gardée à la table 1")).toBeVisible();

  await openTable(page, "1");
  await button(page, /^Encaisser 37,02/).click();
  await button(page, /^Valider · 37,02/).click();
  await expect(page.getByText("Vente enregistrée")).toBeVisible();
  expect((await gerant("GET", `caisse/orders/${order}`)).body.total.amount).toBe(37.02);
});

/** Signs in, and has the colleague make a dish once this phone holds the catalogue. */
async function makeDish(page: Page, salePrice?: number): Promise<number> {
  await signIn(page, "gerant", "caisse/3/salle");
  await openTable(page, "3");
  await button(page, /^Ajouter /)
    .first()
    .waitFor();
  await leave(page);
  return (await gerant("POST", "stock/products", { name: "Plat du jour", salePrice, availableInPos: true })).body.id;
}

test("a dish that is new to this phone keeps the price that its order has", async ({ page }) => {
  await serve(1, 1, undefined, 15, await makeDish(page));
  await openTable(page, "1");
  await button(page, /^Encaisser 15,00/).click();
  await button(page, /^Valider · 15,00/).click();
  await expect(page.getByText("Vente enregistrée")).toBeVisible();
});

test("what a colleague puts to an order while the phone asks for a new dish's price stays", async ({ page }) => {
  const dish = await makeDish(page, 8);
  const order = await serve(1, 2, undefined, undefined, dish);
  const catalog = "**/configs/3/catalog";
  await page.route(catalog, (route) => route.abort());
  await openTable(page, "1");
  await inCart(page, 2);
  await add(page, 1);
  await page.unroute(catalog);
  await page.route(catalog, async (route) => {
    await serve(1, 5, order, undefined, dish);
    await route.continue();
  });
  await button(page, "Garder à la table").click();
  await expect(page.getByText(/^Pas encore gardée/)).toBeVisible();
  await inCart(page, 6);
});
