import { doubleTap, inSheet, signIn, signInAccount, signInHere } from "./app";
import { controls, expect, type Page, test } from "./test";

test.beforeEach(async ({ page }) => {
  await signInAccount(page);
});

test("an app is asked for with what it needs, once", async ({ page }) => {
  await page.goto("/plateforme/espaces/boulangerie-du-fleuve/ajouter");
  await page.getByRole("checkbox", { name: /^Boutique en ligne/ }).click();
  await expect(page.getByRole("checkbox", { name: /^Site web.*Ajoutée d'office/ })).toBeDisabled();
  await controls.fault("/app-requests$", "lost", { method: "POST" });
  const ask = page.getByRole("button", { name: "Demander ces 4 applications" });
  await ask.click();
  await expect(page.getByRole("alert")).toContainText("ne répond pas");
  await ask.click();
  await expect(page.getByText("Rien n'a été envoyé deux fois")).toBeVisible();
  await page.goto("/plateforme/demandes");
  await expect(page.getByRole("button", { name: /^Boutique en ligne, Boulangerie du Fleuve/ })).toHaveCount(1);
});

test("a problem reported without a network is sent when it is back, and answered", async ({ page, context }) => {
  await page.goto("/plateforme/aide");
  await page.getByRole("button", { name: /^Signaler un problème/ }).click();
  await expect(page.getByText(/Décrivez ce qui ne va pas dans pharmacie-du-lac/)).toBeVisible();
  await page.getByRole("button", { name: /^Espace concerné/ }).click();
  await page.getByRole("radio", { name: /^Boulangerie du Fleuve/ }).click();
  await page.route("**/api/files", () => {}); // a screenshot that never arrives
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Ajouter des captures" }).click();
  await (await chooser).setFiles("assets/icon.png");
  await expect(page.getByRole("button", { name: "Envoyer à l'équipe TEMBRA" })).toBeDisabled();
  await context.setOffline(true);
  const send = page.getByRole("button", { name: "Enregistrer, envoi au retour du réseau" });
  await send.click();
  await expect(page.getByText("Décrivez le problème en quelques mots")).toBeVisible();
  await page.getByRole("textbox", { name: "En quelques mots" }).fill("Le tiroir reste fermé");
  await page.getByRole("textbox", { name: "Ce qui se passe" }).fill("Il ne s'ouvre plus depuis ce matin.");
  await send.click();
  await expect(page.getByText("En attente d'envoi")).toBeVisible();
  await context.setOffline(false);
  await page.getByRole("link", { name: /^Le tiroir reste fermé/ }).click();
  await answer(page, "C'était un câble.");
  await page.getByRole("button", { name: "Mon problème est réglé" }).click();
  await expect(page.getByText("Répondre le rouvre")).toBeVisible();
});

async function answer(page: Page, text: string) {
  await page.getByRole("textbox", { name: "Votre réponse" }).fill(text);
  await page.getByRole("button", { name: "Envoyer", exact: true }).click();
  await expect(page.getByRole("listitem").filter({ hasText: text })).toBeVisible();
}

test("the owner signs a lost phone out, although the first answer is lost too", async ({ page, browser }) => {
  const phone = await browser.newPage();
  await signIn(phone, "caissier");
  await page.goto("/plateforme/espaces/pharmacie-du-lac");
  await page.getByRole("button", { name: /^Fermer la session ouverte par Fiston Mwamba/ }).click();
  await controls.fault("/mobile-sessions/", "lost", { method: "DELETE" });
  const end = page.getByRole("button", { name: "Fermer la session", exact: true });
  await end.click();
  await expect(page.getByRole("alert")).toContainText("n'a pas abouti");
  await end.click();
  await expect(page.getByText("Session fermée pour Fiston Mwamba")).toBeVisible();
  await phone.reload();
  await expect(phone.getByRole("button", { name: "Je travaille dans un espace" })).toBeVisible();
});

test("an employee has none of the account's pages, however they open", async ({ browser }) => {
  const page = await browser.newPage();
  await signIn(page, "caissier");
  for (const address of ["/plateforme/espaces", "/incidents/nouveau"]) {
    await page.goto(address);
    await expect(page).toHaveURL("/accueil");
  }
});

/** Keeps the answers to such writes back until it is called. */
async function hold(page: Page, path: string): Promise<() => Promise<unknown>> {
  let letGo = () => {};
  const isOver = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  await page.route(path, async (route) => {
    const response = await route.fetch();
    await isOver;
    await route.fulfill({ response });
  });
  return () => {
    const answer = page.waitForResponse(path);
    letGo();
    return answer;
  };
}

test("a late answer leaves alone whatever screen is open by then", async ({ page }) => {
  await page.goto("/plateforme/aide");
  await page.getByRole("button", { name: /^Signaler un problème/ }).click();
  await page.getByRole("textbox", { name: "En quelques mots" }).fill("Le tiroir reste fermé");
  await page.getByRole("textbox", { name: "Ce qui se passe" }).fill("Il ne s'ouvre plus depuis ce matin.");
  const answer = await hold(page, "**/api/spaces/*/incidents");
  await page.getByRole("button", { name: "Envoyer à l'équipe TEMBRA" }).click();
  await page.getByRole("button", { name: "Retour" }).click();
  await page.getByRole("button", { name: /^Une demande sur mesure/ }).click();
  const activity = page.getByRole("textbox", { name: "Votre activité" });
  await activity.fill("Moulin à maïs");
  await answer();
  await expect(page.getByText(/^Incident INC-.* envoyé/)).toBeVisible();
  await expect(activity).toHaveValue("Moulin à maïs");
});

test("an answer that comes after the sign-out says nothing to the next person", async ({ page }) => {
  await page.goto("/incidents");
  await page.getByRole("link").first().click();
  const reply = page.getByRole("textbox", { name: "Votre réponse" });
  await reply.fill("Toujours rien.");
  const answer = await hold(page, "**/messages");
  await page.getByRole("button", { name: "Envoyer", exact: true }).click();
  await expect(reply).not.toBeEditable(); // what is typed now would go nowhere
  await page.getByRole("button", { name: "Retour" }).click();
  await page.getByRole("button", { name: "Retour" }).click();
  await page.getByRole("button", { name: "Se déconnecter" }).click();
  const goodbye = page.waitForEvent("popup"); // the provider's own, which would take a tap away
  await inSheet(page, "Se déconnecter");
  await goodbye;
  await expect.poll(() => page.context().pages()).toHaveLength(1);
  await signInHere(page, "caissier");
  await answer();
  await page.waitForTimeout(500); // a toast would show by now
  await expect(page.getByText("Message envoyé")).toBeHidden();
});

/** What the phone knows of the owner's spaces is what this makes of it, until it is undone. */
async function knowSpaces(page: Page, know: (spaces: object[]) => object[]): Promise<() => void> {
  let isOver = false;
  await page.route("**/api/mobile/me", async (route) => {
    if (isOver) return route.fallback();
    const response = await route.fetch();
    const { spaces, ...me } = await response.json();
    await route.fulfill({ response, json: { ...me, spaces: know(spaces) } });
  });
  await page.goto("/accueil");
  return () => {
    isOver = true;
  };
}

test("a space that was made elsewhere is there when its owner comes back to the home", async ({ page }) => {
  const isMade = await knowSpaces(page, () => []);
  await expect(page.getByText("Pas encore d'espace")).toBeVisible();
  isMade();
  await page.getByRole("tab", { name: /^Activités/ }).click();
  await page.getByRole("tab", { name: /^Applications/ }).click();
  await expect(page.getByText("Ventes du jour")).toBeVisible();
});

test("a card that was confirmed elsewhere is no longer asked for once its space was looked at", async ({ page }) => {
  const isConfirmed = await knowSpaces(page, (spaces) => spaces.map((one) => ({ ...one, mvCardAction: "confirmer" })));
  const reminder = page.getByRole("button", { name: "Confirmez votre carte Mirovia" });
  await expect(reminder).toBeVisible();
  isConfirmed();
  await reminder.click();
  await expect(page.getByRole("heading", { name: "Pharmacie du Lac" })).toBeVisible(); // its page has been read
  await page.getByRole("button", { name: "Retour" }).click();
  await expect(page.getByText("Ventes du jour")).toBeVisible();
  await expect(reminder).toHaveCount(0);
});

test("of two settings changed at once, the one that failed goes back and says so", async ({ page }) => {
  await page.goto("/compte/telephone");
  const chats = page.getByRole("switch", { name: /^Messages des Chats/ });
  const activities = page.getByRole("switch", { name: /^Activités assignées/ });
  let isFirst = true;
  await page.route("**/push/preferences", async (route) => {
    if (route.request().method() !== "PUT" || !isFirst) return route.fallback();
    isFirst = false;
    await page.waitForTimeout(1000); // the second one is asked for meanwhile
    await route.fulfill({ status: 503, json: { code: "unavailable" } });
  });
  await chats.click();
  await activities.click();
  await expect(page.getByText("Réglage non enregistré")).toBeVisible();
  await expect(chats).toBeChecked();
  await expect(activities).not.toBeChecked();
  await page.reload();
  await expect(chats).toBeChecked();
  await expect(activities).not.toBeChecked();
});

/** The platform has an app that this build doesn't know, and has switched another one off. */
async function withNewerPlatform(page: Page): Promise<void> {
  await page.route("**/api/spaces", async (route) => {
    const response = await route.fetch();
    const spaces: { apps: string[] }[] = await response.json();
    await route.fulfill({ response, json: spaces.map((space) => ({ ...space, apps: [...space.apps, "flotte"] })) });
  });
  await page.route("**/api/incidents", async (route) => {
    const response = await route.fetch();
    const incidents: object[] = await response.json();
    await route.fulfill({ response, json: incidents.map((incident) => ({ ...incident, status: "escalated" })) });
  });
  await page.route("**/api/catalog", async (route) => {
    const response = await route.fetch();
    const { apps, availability, ...rest } = await response.json();
    const more = {
      apps: [...apps, { ...apps[0], slug: "flotte" }],
      availability: { ...availability, disabledApps: ["paie"] },
    };
    await route.fulfill({ response, json: { ...rest, ...more } });
  });
}

test("an app unknown to this build goes by its slug, and one that is off isn't asked for", async ({ browser }) => {
  const page = await browser.newPage(); // the other phone has read everything as it was
  await withNewerPlatform(page);
  await signInAccount(page);
  await page.getByRole("button", { name: /^Notifications/ }).click();
  await page.getByRole("button", { name: /Votre espace est prêt/ }).click();
  await expect(page.getByRole("listitem", { name: "flotte", exact: true })).toBeVisible();
  await page.goto("/plateforme/espaces/boulangerie-du-fleuve/ajouter?app=paie");
  await expect(page.getByRole("checkbox", { name: /^Paie.*Indisponible/ })).toBeVisible();
  await expect(page.getByRole("button", { name: "Envoyer la demande" })).toBeDisabled();
  await expect(page.getByText(/flotte/)).toBeHidden();
  await page.goto("/incidents");
  await expect(page.getByRole("link", { name: /^L'imprimante/ }).first()).toBeVisible();
  await expect(page.getByText("escalated")).toHaveCount(0); // a state without a text shows none
});

test("a tapped notification asks before it takes a half-written report away; going back doesn't", async ({ page }) => {
  const news = { space: "pharmacie-du-lac", to: "proprietaire", kind: "incident_reply", isTapped: true };
  await page.getByRole("tab", { name: /^Compte/ }).click();
  await page.getByRole("button", { name: /^Aide/ }).click();
  await page.getByRole("button", { name: /^Signaler un problème/ }).click();
  const story = page.getByRole("textbox", { name: "Ce qui se passe" });
  await story.fill("Depuis ce matin, le tiroir reste fermé.");
  await controls.do("notify", news);
  await page.getByRole("button", { name: "Continuer la saisie" }).click();
  await expect(story).toHaveValue(/tiroir/);
  await page.getByRole("button", { name: "Retour" }).last().click();
  await expect(page.getByRole("button", { name: /^Signaler un problème/ })).toBeVisible();
});

test("the second tap on Passer opens nothing of the home beneath", async ({ page }) => {
  await page.goto("/presentation");
  await doubleTap(page, "Passer");
  await expect(page.getByRole("tab").first()).toBeVisible();
  await expect(page).toHaveURL("/accueil");
});

test("the second tap on Passer leaves nothing more", async ({ page }) => {
  await page.getByRole("tab", { name: /^Compte/ }).click();
  await page.getByRole("button", { name: /^Revoir la présentation/ }).click();
  await page.getByRole("button", { name: "Passer", exact: true }).dblclick();
  await page.waitForTimeout(500);
  await expect(page).toHaveURL("/compte");
});
