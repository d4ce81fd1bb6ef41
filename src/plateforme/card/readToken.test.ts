import { estLienJetonLecture } from "@/plateforme/returns/readTokenLink";
import {
  compteDuJetonLecture,
  echeanceJetonLecture,
  jetonLectureFrais,
  jetonPourEnvoi,
  parametresDemandeJetonLecture,
  parcoursRepriseApp,
  suiteLectureMobile,
} from "./readToken";

const jwt = (claims: object) => `x.${btoa(JSON.stringify(claims)).replace(/=+$/, "")}.y`;
const MINUTE = 60_000;

test("a token counts until a minute before its end", () => {
  const ends = [
    echeanceJetonLecture({ expiresIn: 3600, jwt: jwt({ exp: 7 }), now: 0 }),
    echeanceJetonLecture({ jwt: jwt({ exp: 600 }), now: 0 }),
    echeanceJetonLecture({ jwt: "unreadable", now: 0 }),
  ];
  expect(ends).toEqual([60 * MINUTE, 10 * MINUTE, 5 * MINUTE]);
  const token = { valeur: "a", expireA: 5 * MINUTE };
  expect([3.9, 4].map((minutes) => jetonLectureFrais(token, minutes * MINUTE))).toEqual([true, false]);
});

test("whose token it is, and what the sign-in is told", () => {
  const whose = [jwt({ sub: "a" }), jwt({ sub: "b" }), jwt({})].map((token) => compteDuJetonLecture(token, "a"));
  expect(whose).toEqual(["meme", "autre", "inconnu"]);
  const hints = [" a@b.cd ", "amani", null].map(
    (loginHint) => parametresDemandeJetonLecture({ locale: "fr", loginHint }).login_hint,
  );
  expect(hints).toEqual(["a@b.cd", undefined, undefined]);
});

test.each([
  ["tembra://raccordement/jeton?code=1", true],
  ["Tembra:///raccordement/jeton/", true],
  ["https://tembra.cd/raccordement/jeton", false],
  ["", false],
])("%s brings a read token: %s", (link, isReturn) => expect(estLienJetonLecture(link)).toBe(isReturn));

test("when a request needs a token", () => {
  const plain = {
    jetonFrais: false,
    clientLectureConnu: true,
    verificationCarteApp: true,
    carteSaisie: true,
    lectureNativeAvecLegal: false,
    forcerConnexion: false,
  };
  expect(jetonPourEnvoi(plain)).toBe("demander");
  expect(jetonPourEnvoi({ ...plain, jetonFrais: true })).toBe("memoire");
  expect(jetonPourEnvoi({ ...plain, jetonFrais: true, forcerConnexion: true })).toBe("demander");
  expect(jetonPourEnvoi({ ...plain, clientLectureConnu: false, forcerConnexion: true })).toBe("rien");
  expect(jetonPourEnvoi({ ...plain, verificationCarteApp: false })).toBe("rien");
});

test("a refused token is renewed once", () => {
  const refused = { statut: "indisponible", motif: "jeton_lecture_refuse" };
  expect([suiteLectureMobile(refused, false), suiteLectureMobile(refused, true)]).toEqual(["renouveler", "oublier"]);
  expect(suiteLectureMobile({ statut: "trouvees" }, false)).toBe("continuer");
});

test("where company data are taken over", () => {
  const flags = { carteSansNumero: false, lienCarte: "", verificationCarteApp: false, raccordement: true };
  const road = (lectureMobileNative: boolean, lectureMobile: boolean, isClientKnown: boolean) =>
    parcoursRepriseApp({ ...flags, lectureMobileNative, lectureMobile }, isClientKnown);
  expect([road(true, true, true), road(true, true, false), road(false, false, true)]).toEqual([
    "natif",
    "onglet",
    "site",
  ]);
  expect(parcoursRepriseApp(undefined, true)).toBeNull();
});
