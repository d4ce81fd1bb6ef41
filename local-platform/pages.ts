// Pages that the app opens in the phone's browser: a person chooses an answer, and the browser brings it back to the app.
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { CHEMIN_PAGE_LECTURE_APP, LIEN_APP_LECTURE, LIEN_APP_RETOUR_CONSENTEMENT } from "../src/contract/takeover";
import { confirmCompany } from "./confirmations";
import { type Asked, allow } from "./mirovia";
import { people } from "./people";

export type Choice = [text: string, href: string];
export function choicePage(reply: FastifyReply, title: string, choices: Choice[]) {
  const items = choices.map(([text, href]) => `<li><a href="${href}">${text}</a></li>`);
  const head = `<meta name="viewport" content="width=device-width"><title>${title}</title>`;
  return reply.type("text/html; charset=utf-8").send(`${head}<h1>${title}</h1><ul>${items.join("")}</ul>`);
}
/** A choice for each account: "Joséphine Mukendi (proprietaire)". */
export const accountChoices = (hrefOf: (id: string) => string) =>
  [...people.accounts.values()].map(({ id, name }): Choice => [`${name} (${id})`, hrefOf(id)]);

/** A browser says which page opened this one: that is the app. A phone's app has links of its own. */
const appOf = ({ headers: { referer } }: FastifyRequest) => (referer ? `${new URL(referer).origin}/` : "tembra://");

type From = { Querystring: { app: string } };

/** The website: here it has one page of its own, on which company data are confirmed. */
function website(app: FastifyInstance) {
  const page = `/site${CHEMIN_PAGE_LECTURE_APP}`;
  app.get("/site/*", (request, reply) => choicePage(reply, `Le site : ${request.url.slice(5)}`, []));
  app.get(page, (request, reply) => {
    const answer = (name: string) => `${page}/${name}?app=${encodeURIComponent(appOf(request))}`;
    return choicePage(reply, "Confirmer les informations de votre entreprise", [
      ...accountChoices(answer),
      ["Continuer sans", answer("sans")],
      ["Ne rien partager", answer("refuse")],
      ["Panne", answer("indisponible")],
    ]);
  });
  app.get<From & { Params: { answer: string } }>(`${page}/:answer`, ({ params: { answer }, query }, reply) => {
    const told = people.accounts.has(answer) ? `code=${confirmCompany(answer)}` : `resultat=${answer}`;
    return reply.redirect(`${query.app}${LIEN_APP_LECTURE}?${told}`);
  });
}

/** Mirovia's page on which an owner lets the platform read. */
function consentPage(app: FastifyInstance) {
  type Params = { account: string; asked: Asked; answer: string };
  const page = "/mirovia/accord/:account/:asked";
  app.get<{ Params: Params }>(page, (request, reply) => {
    const answer = (name: string) => `${request.url}/${name}?app=${encodeURIComponent(appOf(request))}`;
    return choicePage(reply, "Laisser Tembra lire la fiche de votre entreprise", [
      ["Autoriser", answer("accorde")],
      ["Refuser", answer("refuse")],
    ]);
  });
  app.get<From & { Params: Params }>(`${page}/:answer`, ({ params: { account, asked, answer }, query }, reply) => {
    if (answer === "accorde") allow(account, asked);
    return reply.redirect(`${query.app}${LIEN_APP_RETOUR_CONSENTEMENT}?resultat=${answer}`);
  });
}

export function browserPages(app: FastifyInstance) {
  website(app);
  consentPage(app);
}
