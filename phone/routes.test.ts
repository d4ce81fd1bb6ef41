import assert from "node:assert/strict";
import { readdirSync } from "node:fs";
import { after, before, describe, test } from "node:test";
import { spaceOf } from "../local-platform/people";
import ui from "../src/messages/fr/app.ui.json";
import employees from "../src/messages/fr/erp.employes.json";
import { open, SPACE, signIn, signInAccount, startWorld, type World } from "./app";
import type { Phone } from "./phone";

const ROUTES = readdirSync("src/app", { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".tsx") && !/_layout|\+/.test(file))
  .map((file) => file.replace(".tsx", ""))
  .sort();

/** Who may open a route: the first that fits. */
const PEOPLE: [who: string, routes: RegExp, enter: (phone: Phone) => Promise<void>][] = [
  ["nobody", /^(\(auth\)|catalogue|demande|auth|raccordement)/, async (phone) => void (await phone.rest())],
  ["the team", /^admin/, (phone) => signInAccount(phone, "admin")],
  ["an account holder", /incidents|plateforme/, (phone) => signInAccount(phone)],
  ["an employee", /./, (phone) => signIn(phone)],
];
const whoOpens = (route: string) => PEOPLE.find(([, routes]) => routes.test(route))![0];

/** The records whose state a screen is for. Elsewhere the first one will do. */
const records = (): [string, string][] => [
  ["contacts/[id]", "contacts/3"], // the first is the space's own company
  ["ventes/[id]", "ventes/138"], // a draft
  ["depenses/[id]", "depenses/26"], // not handed in yet
  ["fabrication/[id]", "fabrication/71"], // confirmed
  ["stock/operations/[id]", "stock/operations/57"], // ready
  ["site-web/commandes/[order]", "site-web/commandes/98"],
  ["admin/espaces/[id]", `admin/espaces/${spaceOf("boulangerie-du-fleuve").id}`],
];

/** Routes that lead to another one. A tab of the team has no screen of its own. */
const LEADS_TO: [RegExp, string][] = [
  [/^auth$|^raccordement/, "bienvenue"], // without an answer
  [/^index$|ui-demo|applications$/, "accueil"],
  [/\(chats\).*discussions\/index$/, "discussions"],
  [/^admin\/\(tabs\)/, "admin"],
];
const screenOf = (route: string) =>
  LEADS_TO.find(([pattern]) => pattern.test(route))?.[1] ?? route.replace(/\(\w+\)\//g, "");

const addressOf = (route: string) =>
  records()
    .reduce((address, [pattern, record]) => address.replace(pattern, record), `/${route}`)
    .replace(/\/\(\w+\)/g, "")
    .replace(/\/index$/, "")
    .replace(/\[(space|subdomain)\]/, SPACE)
    .replace("[app]", "ventes")
    .replace(/\[\w+\]/g, "1") || "/";

/** What no screen of these may say: that it has nothing to show, or an amount as only a phone writes it. */
const BROKEN = [
  ui.error.title,
  ui.error.deniedTitle,
  ui.notFound.eyebrow,
  ui.offline.notYetSeenTitle,
  employees.shared.notFoundTitle,
];
const WRONG = /\$US|US\$|undefined|NaN|Invalid Date/;

let world: World;
before(async () => {
  world = await startWorld();
});
after(() => world.close());

for (const [who, , enter] of PEOPLE)
  describe(`the screens of ${who}`, () => {
    let phone: Phone;
    before(async () => {
      phone = world.start();
      await enter(phone);
    });

    for (const route of ROUTES.filter((one) => whoOpens(one) === who))
      test(route, async () => {
        await open(phone, "/");
        await open(phone, addressOf(route));
        await phone.awaited(`the screen ${screenOf(route)}`, () => phone.route() === screenOf(route));
        await phone.rest();
        assert.deepEqual(
          phone.texts().filter((text) => BROKEN.includes(text) || WRONG.test(text)),
          [],
        );
        if (route.endsWith("modifier")) assert.ok(phone.fields().length > 0);
        assert.deepEqual(phone.faults.splice(0), []);
      });
  });
