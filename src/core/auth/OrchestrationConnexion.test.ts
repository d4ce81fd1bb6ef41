import { OrchestrationConnexion } from "./OrchestrationConnexion";
import type { IssueConnexion } from "./signInReturn";

const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const LINK = "tembra://auth?code=c1&state=s1";

function anAttempt(closed: { type: string; url?: string }, isSignedIn = false) {
  const traiter = jest.fn(async (): Promise<IssueConnexion> => ({ k: "connecte" }));
  const flow = new OrchestrationConnexion({ traiter, attenteMs: 60 });
  const preparer = jest.fn(async () => "s1");
  const start = () => flow.tenter({ preparer, ouvrir: async () => closed, estConnecte: () => isSignedIn });
  return { flow, traiter, preparer, start };
}

test("a closed browser is waited for, and the link ends the wait", async () => {
  const { flow, start } = anAttempt({ type: "dismiss" });
  const attempt = start();
  await sleep(20);
  expect(flow.issueMontreeParTentative(LINK)).toBe(true);
  void flow.achever(LINK);
  expect(await attempt).toEqual({ k: "connecte" });
  expect(flow.issueMontreeParTentative(LINK)).toBe(true);
});

test("a link that comes later has an outcome of its own", async () => {
  const { flow, start } = anAttempt({ type: "cancel" });
  expect(await start()).toEqual({ k: "annule" });
  expect(flow.issueMontreeParTentative(LINK)).toBe(false);
  expect(await flow.achever(LINK)).toEqual({ k: "connecte" });
});

test("a link of another request doesn't end the wait", async () => {
  const { flow, start } = anAttempt({ type: "dismiss" });
  const attempt = start();
  await sleep(5);
  void flow.achever("tembra://auth?code=c0&state=s0");
  expect(await attempt).toEqual({ k: "annule" });
});

test("a second call joins the attempt, and the next one begins anew", async () => {
  const { flow, preparer, start } = anAttempt({ type: "locked" }, true);
  expect(await Promise.all([start(), start()])).toEqual([{ k: "connecte" }, { k: "connecte" }]);
  expect(preparer).toHaveBeenCalledTimes(1);
  expect(flow.enCours).toBe(false);
  preparer.mockRejectedValueOnce(new Error("no return address"));
  await expect(start()).rejects.toThrow("no return address");
  expect(flow.enCours).toBe(false);
});
