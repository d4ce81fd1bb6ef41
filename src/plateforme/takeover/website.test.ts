import { ecouterRetours, retourDeLien, retourDeParams, signalerRetour } from "./website";

const CODE = "a_B-".repeat(8);

test("what the website's page answers", () => {
  expect(retourDeParams(CODE, "refuse")).toEqual({ code: CODE });
  expect([retourDeParams(CODE.slice(1), "sans"), retourDeParams("", "other")]).toEqual([{ resultat: "sans" }, null]);
  expect([retourDeLien(`tembra://x?code=${CODE}`), retourDeLien("x")]).toEqual([{ code: CODE }, null]);
});

test("an answer that comes as a link is heard once", () => {
  const heard: unknown[] = [];
  const stop = ecouterRetours((answer) => heard.push(answer));
  signalerRetour({ code: CODE });
  signalerRetour({ code: CODE });
  signalerRetour({ resultat: "refuse" });
  stop();
  expect(heard).toEqual([{ code: CODE }, { resultat: "refuse" }]);
});
