// The real form and return route in the real router; the browser and the platform are played.
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen } from "expo-router/testing-library";
import { openAuthSessionAsync, type WebBrowserAuthSessionResult } from "expo-web-browser";
import { APPS, CATEGORIES, NO_RESTRICTION, PRICING, SOLUTIONS } from "@/contract/catalogue";
import type { TakeoverConfirmation } from "@/contract/takeover";
import { api } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { redirectSystemPath } from "@/core/links/redirectSystemPath";
import { MESSAGES } from "@/messages";
import { ReturnRoute } from "@/plateforme/returns/ReturnRoute";
import { draftKeyOf } from "@/plateforme/start/draftKey";
import { drafts } from "@/plateforme/start/phoneDraft";
import { StartSpace } from "@/plateforme/start/StartSpace";
import { AccountHolderStack } from "@/shell/layouts/AccountHolderStack";
import { aboveTabs, GroupStack } from "@/shell/layouts/GroupStack";
import { PlainStack } from "@/shell/layouts/PlainStack";
import { receiveLink } from "@/ui/testing/receiveLink";
import { withTexts } from "@/ui/testing/withTexts";

const mockAuth = { status: "signedIn", sessionKind: "account", principal: { kind: "account" }, principalKey: "" };
jest.mock("@/core/auth/AuthProvider", () => ({ useAuth: () => mockAuth }));
jest.mock("@/core/config", () => ({ config: { scheme: "tembra", webUrl: "https://tembra.example" } }));
jest.mock("@/core/api", () => ({ ...jest.requireActual("@/core/api"), api: jest.fn() }));
jest.mock("@/core/device/kv", () => ({ kv: { get: async () => null, set: async () => {}, remove: async () => {} } }));
jest.mock("expo-web-browser", () => ({ openAuthSessionAsync: jest.fn() }));
jest.mock("expo-auth-session", () => ({
  makeRedirectUri: ({ scheme, path }: { scheme: string; path: string }) => `${scheme}://${path}`,
}));

const PAGE = "https://tembra.example/raccordement/app";
const BACK = "tembra://raccordement/lecture";
const texts = MESSAGES.fr.erp.plateforme.start.mv;
const catalog = {
  solutions: SOLUTIONS,
  categories: CATEGORIES,
  apps: APPS,
  pricing: PRICING,
  availability: NO_RESTRICTION,
  mirovia: { lectureMobile: true },
};
const confirmation: TakeoverConfirmation = {
  confirmationId: "c0de0000-0000-4000-8000-000000000009",
  legal: { legalName: "Kalala SARL", rccm: "CD/GOM/19-B-412", city: "goma" },
  provenance: "mv_corrigee",
  confirmedAt: "2026-03-02T09:00:00.000Z",
};

const fetchConfirmation = jest.fn<Promise<unknown>, [unknown]>();
let runs = 0;
let code = ""; // one is heard only once while the app runs
beforeEach(() => {
  code = String(++runs).padStart(32, "a");
  mockAuth.principalKey = `owner-${runs}`;
  fetchConfirmation.mockReset().mockResolvedValue(confirmation);
  jest.mocked(openAuthSessionAsync).mockReset();
  jest.mocked(api).mockImplementation(async (path, options) => {
    if (path === "/catalog") return catalog;
    if (path === "/raccordement/confirmation-app/recuperer") return fetchConfirmation(options);
    throw new ApiError(0, "network", path);
  });
});

const pass = (milliseconds = 0) => act(() => jest.advanceTimersByTimeAsync(milliseconds));
async function press(name: string) {
  fireEvent.press(await screen.findByRole("button", { name }));
  await pass();
}

const Nothing = () => null;
function openApp(initialUrl: string) {
  const client = new QueryClient();
  const Texts = withTexts();
  const routes = {
    _layout: () => (
      <QueryClientProvider client={client}>
        <Texts>
          <PlainStack />
        </Texts>
      </QueryClientProvider>
    ),
    "+native-intent": { redirectSystemPath },
    index: Nothing,
    "(app)/_layout": { default: GroupStack, unstable_settings: aboveTabs },
    "(app)/(tabs)/_layout": PlainStack,
    "(app)/(tabs)/accueil": Nothing,
    "(app)/plateforme/_layout": AccountHolderStack,
    "(app)/plateforme/demarrer": StartSpace,
    "raccordement/[suite]": ReturnRoute,
  };
  renderRouter(routes as never, { initialUrl });
}

/** Up to the open page. Gives the way to close it, on an address or by hand. */
async function openPage() {
  let close = (_result: unknown) => {};
  jest.mocked(openAuthSessionAsync).mockImplementation(
    () =>
      new Promise<WebBrowserAuthSessionResult>((done) => {
        close = done as typeof close;
      }),
  );
  openApp("/");
  act(() => router.push({ pathname: "/plateforme/demarrer", params: { activite: "restaurant" } }));
  await press("Continuer");
  await press("Reprendre depuis Mirovia");
  return async (url?: string) => {
    close(url ? { type: "success", url } : { type: "dismiss" });
    await pass();
  };
}

async function expectFilledForm() {
  expect(await screen.findByLabelText("RCCM : CD/GOM/19-B-412")).toBeOnTheScreen();
  expect(screen.getByText(/^Reprise, corrigée · Confirmée le 2 mars 2026/)).toBeOnTheScreen();
  expect(screen.getByDisplayValue("Kalala SARL")).toBeOnTheScreen();
  await pass(500);
  const { legal, ...repriseMv } = confirmation;
  expect((await drafts.chargerGarde(draftKeyOf(mockAuth.principalKey)))?.brouillon).toMatchObject({
    cityChoice: "Goma",
    legal: { espace: "", champs: legal },
    repriseMv,
    legalLe: null,
  });
  expect(fetchConfirmation.mock.calls).toEqual([[{ method: "POST", body: { code } }]]);
}

test.each([
  [["result"]],
  [["result", "link"]],
  [["link", "result"]],
  [["closed", "link"]],
  [["closed", "five seconds", "link"]],
])("a code that comes back as %j is fetched once and fills the form", async (events) => {
  const close = await openPage();
  expect(openAuthSessionAsync).toHaveBeenCalledWith(PAGE, BACK, expect.anything());
  expect(screen.getByRole("progressbar", { name: texts.loading })).toBeOnTheScreen();
  const answer = `${BACK}?code=${code}`;
  for (const event of events) {
    if (event === "link") {
      await receiveLink(answer);
      await pass();
    } else if (event === "five seconds") await pass(5000);
    else await close(event === "result" ? answer : undefined);
  }
  await expectFilledForm();
});

test("a code that starts the app opens the form at the company, filled", async () => {
  openApp(`/raccordement/lecture?code=${code}`);
  await expectFilledForm();
});

test.each([
  ["nothing", undefined, texts.cancelled],
  ["a short code", `${BACK}?code=abc`, texts.unreadable],
  ["a refusal", `${BACK}?resultat=refuse`, MESSAGES.fr.start.company.mv.return.refuse],
  ["a failure", `${BACK}?resultat=indisponible`, texts.failed],
  ["a wish to go on without", `${BACK}?resultat=sans`, MESSAGES.fr.start.company.mv.skipped],
])("a page that answers %s is told of, and can be opened again", async (_, url, text) => {
  const close = await openPage();
  await close(url);
  await pass(5000);
  expect(screen.getByText(text)).toBeOnTheScreen();
  await press("Reprendre depuis Mirovia");
  expect(openAuthSessionAsync).toHaveBeenCalledTimes(2);
  expect(fetchConfirmation).not.toHaveBeenCalled();
});

const refusal = (why: string) => () => Promise.reject(new ApiError(409, why, ""));
test.each([
  ["another account's", refusal("compte_different"), texts.otherAccount, texts.otherAccountRetry, "?compte=changer"],
  ["gone", refusal("confirmation_introuvable"), texts.restart, "Reprendre depuis Mirovia", ""],
  ["empty", async () => null, texts.network, "Reprendre depuis Mirovia", ""],
])("a confirmation that is %s fills nothing and leaves a way on", async (_, answer, text, button, query) => {
  fetchConfirmation.mockImplementation(answer);
  const close = await openPage();
  await close(`${BACK}?code=${code}`);
  expect(screen.getByText(text)).toBeOnTheScreen();
  expect(screen.queryByDisplayValue("Kalala SARL")).toBeNull();
  await press(button);
  expect(openAuthSessionAsync).toHaveBeenLastCalledWith(PAGE + query, BACK, expect.anything());
});

test("what was confirmed is fetched again after a network failure, and the page opens only once it has gone", async () => {
  fetchConfirmation
    .mockRejectedValueOnce(new ApiError(0, "network"))
    .mockImplementationOnce(refusal("confirmation_introuvable"));
  const close = await openPage();
  await close(`${BACK}?code=${code}`);
  expect(screen.getByText(texts.network)).toBeOnTheScreen();
  await press("Réessayer");
  expect(fetchConfirmation).toHaveBeenLastCalledWith({ method: "POST", body: { code } });
  expect(screen.getByText(texts.restart)).toBeOnTheScreen();
  expect(openAuthSessionAsync).toHaveBeenCalledTimes(1);
  await press("Reprendre depuis Mirovia");
  expect(openAuthSessionAsync).toHaveBeenCalledTimes(2);
});
