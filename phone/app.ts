// The app on a played phone, and the platform it works with: signing in, opening a screen.
import { controlsOf } from "../local-platform/client";
import { PASSWORD } from "../local-platform/people";
import { startPlatform } from "../local-platform/server";
import { signInAt } from "./browser";
import { type Phone, startPhone } from "./phone";

export const SPACE = "pharmacie-du-lac";
const RETURN_ORIGIN = "https://tembra.cd";

type Options = Omit<Parameters<typeof startPhone>[0], "config">;

/** A platform of its own for each test file, and the settings with which a build would reach it. */
export async function startWorld() {
  const { origin, close } = await startPlatform(0);
  Object.assign(process.env, {
    TEMBRA_API_URL: `${origin}/api`,
    TEMBRA_OIDC_ISSUER: `${origin}/oidc`,
    TEMBRA_RETURN_ORIGIN: RETURN_ORIGIN,
  });
  const { default: config } = await import("../app.config");
  const phones: Phone[] = [];
  return {
    origin,
    controls: controlsOf(origin),
    start(options: Options = {}): Phone {
      const phone = startPhone({ config, ...options });
      phones.push(phone);
      return phone;
    },
    close() {
      for (const phone of phones) phone.kill();
      return close();
    },
  };
}
export type World = Awaited<ReturnType<typeof startWorld>>;

/** Whoever signs in on this phone for the first time may be shown what the app does. */
export async function skipPresentation(phone: Phone): Promise<void> {
  await phone.awaited("the home", () => phone.hasControl("Passer") || phone.hasControl(/^Compte/));
  if (phone.hasControl("Passer")) await phone.press("Passer");
  await phone.rest();
}

export async function signIn(phone: Phone, login = "gerant"): Promise<void> {
  phone.where = "the sign-in";
  await phone.press("Je travaille dans un espace");
  await phone.type("Nom de l'espace", SPACE);
  await phone.type("Identifiant", login);
  await phone.type("Mot de passe", PASSWORD);
  await phone.press("Se connecter");
  await skipPresentation(phone);
}

/** At the provider's page, in the phone's browser. */
export async function signInAccount(phone: Phone, who = "proprietaire"): Promise<void> {
  phone.where = "the account's sign-in";
  phone.person.openBrowser = (url) => void signInAt(url, who, phone);
  await phone.press(/compte Mirovia/);
  await skipPresentation(phone);
}

/** Opens an address of the app: "/accueil", or one of the space's, "contacts/3". */
export async function open(phone: Phone, path: string): Promise<void> {
  phone.where = path;
  phone.openLink(`https://app.example/${path.startsWith("/") ? path.slice(1) : `erp/${SPACE}/${path}`}`);
  await phone.rest();
}
