/*
 * Exercises the form with which an account asks for a new space, from the activity to the summary,
 * and the card confirmation that opens in a browser page. Helpers bring the form to a given step,
 * and the tests then lose, delay or refuse the answer, leave the form, or end the session. The
 * recurring rules are that one request makes at most one space, that typed data outlives the page,
 * and that failures are told where they can be put right. Shared company data take the same path,
 * with fillInTheRest and createWithThem completing the form.
 */
import { doubleTap, rest, signInAccount, untilKept } from "./app";
import { controls, expect, type Page, type Request, type Route, test } from "./test";

const FORM = "/plateforme/demarrer";
/**
 * The exact name keeps longer labels that merely contain this word from matching.
 */
const next = (page: Page) => page.getByRole("button", { name: "Continuer", exact: true }).click();
const create = (page: Page) => page.getByRole("button", { name: "Créer mon espace" }).click();

/**
 * Sets only the sector and the size. Name and city are left out because they are either typed
 * separately or come with the shared company data.
 */
async function fillCompany(page: Page) {
  await page.getByRole("button", { name: /^Secteur/ }).click();
  await page.getByRole("radio", { name: "Tourisme et hôtellerie" }).click();
  await page.getByRole("radio", { name: "1 à 5 personnes" }).click();
}

/** Up to the address. */
async function fillIn(page: Page, company: string) {
  await signInAccount(page);
  // The activity in the address is already chosen on the first step, so the form can go on at
  // once. After the two steps the helper leaves the page at the proposed address, not beyond it.
  await page.goto(`${FORM}?activite=restaurant`);
  await next(page);
  await page.getByRole("textbox", { name: "Nom de l'entreprise" }).fill(company);
  await fillCompany(page);
  await page.getByRole("button", { name: /^Ville/ }).click();
  await page.getByRole("radio", { name: "Goma" }).click();
  await next(page);
}

/** Presses a button that opens a page in the browser, and chooses one of its links: an account, or an answer. */
async function answerPage(page: Page, button: string, answer: string | RegExp) {
  // Waiting for the popup begins before the click, and the link is then chosen in the new page,
  // while the form stays open in the old one.
  const opened = page.waitForEvent("popup");
  await page.getByRole("button", { name: button }).click();
  await (await opened).getByRole("link", { name: answer }).click();
}
/** Mirovia's page opens by itself for the card; the person is signed in there already, or says who they are. */
const confirmCard = (page: Page) => answerPage(page, "Créer mon espace", /proprietaire/);

/**
 * Reading the list of spaces uses the same path, so the method is what tells a creation apart.
 */
const isRequest = (one: Request) => one.method() === "POST" && one.url().endsWith("/api/spaces");

test("a space is asked for once, although the answer was lost", async ({ page }) => {
  await fillIn(page, "Chez Maman Aline SARL");
  await expect(page.getByText("Adresse disponible")).toBeVisible();
  await next(page);
  await controls.fault("^/spaces$", "lost", { method: "POST" });
  // The card is confirmed in the popup this first time only. The second attempt uses plain create,
  // so it must manage without another page.
  await confirmCard(page);
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  await create(page);
  // The company was typed with SARL at the end; the proposed address leaves the legal form out.
  await expect(page).toHaveURL("/plateforme/espaces/chez-maman-aline");
  await expect(page.getByText("Étape 1 sur 4 : Base")).toBeVisible();
  await page.goto("/plateforme/espaces");
  await expect(page.getByRole("link", { name: /^Chez Maman Aline/ })).toHaveCount(1);
});

test("a double tap on the last Continuer only shows the summary", async ({ page, context }) => {
  await fillIn(page, "Chez Maman Aline");
  await expect(page.getByText("Adresse disponible")).toBeVisible();
  // The number of open pages is noted beforehand. If the second tap fell through to the button
  // that creates, the card's page would open and raise it.
  const pages = context.pages().length;
  await doubleTap(page, "Continuer");
  await expect(page.getByRole("button", { name: "Créer mon espace" })).toBeEnabled();
  expect(context.pages()).toHaveLength(pages); // the card's page opens for who creates
});

test("a form that was left and changed after a lost answer makes no second space", async ({ page }) => {
  await fillIn(page, "Chez Maman Aline");
  await next(page);
  await controls.fault("^/spaces$", "lost", { method: "POST" });
  await confirmCard(page);
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  // The lost request must be noted on the phone before goto loads the app anew, or the form would
  // know nothing of it afterwards.
  await untilKept(page, '"lost":["chez-maman-aline"]');
  await page.goto(FORM);
  await page.getByRole("button", { name: "Modifier : Adresse" }).click();
  await page.getByRole("textbox", { name: "Adresse" }).fill("maman-aline");
  await next(page);
  // Only reads fail; a creation would still get through by fallback. An app that skipped the check
  // for the first space would thus make a second one here.
  const cutReads = (route: Route) => (route.request().method() === "GET" ? route.abort() : route.fallback());
  await page.route("**/api/spaces", cutReads); // whether the first one exists can't be told yet
  await create(page);
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  // Once the list can be read again, the next attempt finds the space from the lost request and
  // opens it, although the form now holds a different address.
  await page.unroute("**/api/spaces", cutReads);
  await create(page);
  await expect(page).toHaveURL("/plateforme/espaces/chez-maman-aline");
  await page.goto("/plateforme/espaces");
  await expect(page.getByRole("link", { name: /Aline/ })).toHaveCount(1);
});

const unavailable = { status: 503, code: "unavailable" };
// One test is made per row. An undefined fault lets the creation succeed, the other answers with
// 503; the third value is the message expected in each case.
for (const [what, fault, told] of [
  ["is made", undefined, "chez-maman-aline.tembra.cd demandé"],
  ["can't be made", unavailable, "chez-maman-aline.tembra.cd : L'opération n'a pas abouti."],
] as const) {
  test(`a space that ${what} after the form was left leaves the screen in front alone, and says so`, async ({
    page,
  }) => {
    await fillIn(page, "Chez Maman Aline");
    await next(page);
    if (fault) await controls.fault("^/spaces$", fault, { method: "POST" });
    let answer = () => {};
    // This promise keeps the creation request waiting until answer is called. Its function runs at
    // once, so answer is replaced before the route can need it.
    const isLeft = new Promise<void>((done) => {
      answer = done;
    });
    await page.route("**/api/spaces", async (route) => {
      // Only the creation is held; reads of the same path pass straight through, and so does the
      // creation once released.
      if (isRequest(route.request())) await isLeft;
      return route.fallback();
    });
    const asked = page.waitForRequest(isRequest);
    await confirmCard(page);
    // The request must be on its way before the form is left, otherwise the test would only show a
    // form that was never sent.
    await asked;
    // Four steps back lead from the summary out of the form. The words only name the screen being
    // left; the loop doesn't use them.
    for (const _ of ["summary", "address", "company", "activity"])
      await page.getByRole("button", { name: "Retour" }).click();
    await page.getByRole("tab", { name: "Compte" }).click();
    answer();
    await expect(page.getByText(told)).toBeVisible();
    // The result is announced, but the person stays on the account screen instead of being taken
    // to the new space.
    await expect(page).toHaveURL("/compte");
  });
}

test("an address that is taken stops the form, and the form waits on the phone", async ({ page }) => {
  await fillIn(page, "Pharmacie du Lac");
  await expect(page.getByText(/déjà prise/)).toBeVisible();
  // Going on has no effect while the address is taken: the form still shows step 3 of 4.
  await next(page);
  await expect(page.getByText("Étape 3 sur 4")).toBeVisible();
  // The kept step counts from zero, so 2 is the third step. It has to be stored before the page is
  // loaded anew.
  await untilKept(page, '"step":2');
  await page.goto(FORM);
  await expect(page.getByRole("textbox", { name: "Adresse" })).toHaveValue("pharmacie-du-lac");
});

test("what was typed last is there again, even if the platform never got it", async ({ page, context }) => {
  await signInAccount(page);
  await page.getByRole("tab", { name: "Compte" }).click();
  await page.getByRole("button", { name: /^Mes espaces/ }).click();
  const open = () => page.getByRole("button", { name: "Créer un espace" }).click();
  await open();
  await page.getByRole("radio", { name: /^Restaurant/ }).click();
  // Going back straight after the choice leaves hardly any time to save it, which is the case
  // being tested.
  await page.getByRole("button", { name: "Retour" }).last().click(); // at once
  await rest(page);
  await open();
  await expect(page.getByRole("radio", { name: /^Restaurant/ })).toBeChecked();

  await next(page);
  await context.setOffline(true);
  await page.getByRole("textbox", { name: "Nom de l'entreprise" }).fill("Chez Maman Aline");
  // With no connection the name can only be kept on the phone. The session is ended after that,
  // and the app notices when the network returns.
  await untilKept(page, "Chez Maman Aline");
  await controls.do("end-session", { person: "proprietaire" });
  await context.setOffline(false);
  await expect(page).toHaveURL("/bienvenue");
  await signInAccount(page);
  await page.goto(FORM);
  // The draft comes back after the same account has signed in again, so losing the session must
  // not delete it.
  await expect(page.getByRole("textbox", { name: "Nom de l'entreprise" })).toHaveValue("Chez Maman Aline");
});

test("an app that can't be had any more is told where apps are chosen", async ({ page }) => {
  await fillIn(page, "Chez Maman Aline");
  await next(page);
  // The path in the details points to the apps, which is why the form returns from the summary to
  // its first step, where they are chosen.
  const details = [{ path: "apps", message: "app_unavailable" }];
  await controls.fault("^/spaces$", { status: 422, code: "validation_failed", details }, { method: "POST" });
  await confirmCard(page);
  await expect(page.getByText("Étape 1 sur 4")).toBeVisible();
  await expect(page.getByRole("alert")).toHaveText("Cette application n'est pas disponible pour le moment.");
});

/** From company data of Mirovia in the form to the last step. */
async function fillInTheRest(page: Page) {
  // The company data arrive after the permission was given, so the form is filled only once their
  // mark and name are visible. The two steps at the end pass the company and the proposed address.
  await expect(page.getByText("Repris de Mirovia")).toBeVisible();
  await expect(page.getByRole("textbox", { name: "Nom de l'entreprise" })).toHaveValue("Établissements Mukendi");
  await fillCompany(page);
  await next(page);
  await next(page);
}

/** Creates the space. Gives what the request brings along of the company data. */
async function createWithThem(page: Page, press: (page: Page) => Promise<void>) {
  await fillInTheRest(page);
  // The request is awaited from before the press, since it may leave immediately. The press itself
  // is passed in because some ways of sharing have already confirmed the card and others still
  // need its page.
  const asked = page.waitForRequest(isRequest);
  await press(page);
  // A field that isn't in the request comes out as undefined, which lets a test check that it was
  // left out.
  const { legal, confirmationId } = (await asked).postDataJSON();
  await expect(page).toHaveURL("/plateforme/espaces/etablissements-mukendi");
  return { legal, confirmationId };
}

test("company data are read in the app, once the owner allows it, and travel as they were chosen", async ({ page }) => {
  await signInAccount(page);
  await page.goto(`${FORM}?activite=restaurant`);
  await next(page);
  await answerPage(page, "Reprendre depuis Mirovia", /proprietaire/);
  // Refusing comes first, to show that the form says so and offers the same button again. The
  // second try needs no new sign-in, only the permission.
  await answerPage(page, "Autoriser dans Mirovia", "Refuser");
  await expect(page.getByText("Vous avez choisi de ne rien partager.")).toBeVisible();
  await page.getByRole("button", { name: "Reprendre depuis Mirovia" }).click();
  await answerPage(page, "Autoriser dans Mirovia", "Autoriser");
  await page.getByRole("checkbox", { name: /^Reprendre NIF/ }).click();
  await page.getByRole("textbox", { name: "RCCM" }).fill("CD/GOM/RCCM/20-B-00001");
  // Five pieces of data are offered; with the tax number unticked, four remain.
  await page.getByRole("button", { name: "Confirmer et reprendre 4 informations" }).click();
  const sent = await createWithThem(page, create); // the same token confirms the card
  // The request carries the corrected register number and has no entry for the unticked one. An
  // extra field with a value would make this comparison fail.
  expect(sent.legal).toEqual({
    espace: expect.any(String),
    legalName: "Établissements Mukendi",
    legalForm: "SARL",
    rccm: "CD/GOM/RCCM/20-B-00001",
    city: "Goma",
  });
});

test("company data are confirmed on the website, by the same account, and travel by name", async ({ page }) => {
  // With these two settings the data aren't read in the app; they are confirmed on the website
  // instead.
  await controls.do("mirovia", { lectureMobileNative: false, lectureMobile: true });
  await signInAccount(page);
  await page.goto(`${FORM}?activite=restaurant`);
  await next(page);
  // The first page is answered with a different account, so the app has to ask for the same one
  // before it goes on.
  await answerPage(page, "Reprendre depuis Mirovia", /support/);
  await answerPage(page, "Me connecter avec le même compte", /proprietaire/);
  const sent = await createWithThem(page, confirmCard);
  // No company data are sent by the phone here, only the id of the confirmation that stands for
  // them.
  expect(sent).toEqual({ legal: undefined, confirmationId: expect.any(String) });
});

test("company data that the owner no longer shares leave the form", async ({ page }) => {
  // The consent is put in place explicitly, so the test doesn't depend on what was stored for this
  // account.
  await controls.do("consent", { account: "proprietaire", raison: null });
  await signInAccount(page);
  await page.goto(`${FORM}?activite=restaurant`);
  await next(page);
  await answerPage(page, "Reprendre depuis Mirovia", /proprietaire/);
  await page.getByRole("button", { name: "Confirmer et reprendre 5 informations" }).click();
  await fillInTheRest(page);
  // The consent is withdrawn when the form is complete and only the creation is left. The attempt
  // must fail and take the borrowed name out of the form again.
  await controls.do("consent", { account: "proprietaire", raison: "retire" });
  await create(page);
  await expect(page.getByRole("alert")).toContainText("Vous avez retiré votre accord dans Mirovia");
  await expect(page.getByRole("textbox", { name: "Nom de l'entreprise" })).toHaveValue("");
});

test("a card that Mirovia knows gives a space its free access again", async ({ page }) => {
  // With this setting off, the page asks for the card's number.
  await controls.do("mirovia", { carteSansNumero: false });
  await signInAccount(page);
  await page.goto("/plateforme/espaces/boulangerie-du-fleuve");
  const number = page.getByRole("textbox", { name: /carte/i });
  // The first number is unknown and needs the sign-in page. The second is confirmed without one,
  // as the person is signed in by then.
  await number.fill("mv0000000000");
  await answerPage(page, "Confirmer", /proprietaire/);
  await expect(page.getByText(/^Mirovia ne reconnaît pas cette carte/)).toBeVisible();
  await number.fill("mv12345abcde");
  await page.getByRole("button", { name: "Confirmer" }).click();
  await expect(page.getByText("Carte Mirovia confirmée.")).toBeVisible();
  // The number was typed in small letters without dashes. It is shown in capitals with its middle
  // five characters hidden, so 12345 turns into dots and abcde into ABCDE.
  await expect(page.getByText("MV-•••••-ABCDE")).toBeVisible();
  await expect(page.getByText("vérifiée par Mirovia")).toBeVisible();
});
