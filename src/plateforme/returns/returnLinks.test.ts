import { attendreRetour, ecouterLiens, requeteDe, signalerLien } from "./returnLinks";

jest.useFakeTimers();

test("an answer that comes by both ways counts once, and one of another request not at all", async () => {
  const isOurs = (query: string) => query.includes("state=1");
  const browser = async () => {
    signalerLien("jeton", "code=other&state=2");
    signalerLien("jeton", "code=a&state=1");
    return "tembra://raccordement/jeton?code=a&state=1#x";
  };
  await expect(attendreRetour("jeton", browser, isOurs)).resolves.toBe("code=a&state=1");
  const heard: string[] = [];
  const stop = ecouterLiens("jeton", (query) => heard.push(query));
  for (const query of ["code=a&state=1", "code=b", "code=b", "resultat=sans", "resultat=sans"])
    signalerLien("jeton", query);
  stop();
  signalerLien("jeton", "code=c");
  expect(heard).toEqual(["code=b", "resultat=sans", "resultat=sans"]);
});

test("a browser that closes without an answer is given five seconds", async () => {
  const waits = attendreRetour("retour", async () => null);
  await jest.advanceTimersByTimeAsync(4999);
  signalerLien("retour", "resultat=accorde");
  await expect(waits).resolves.toBe("resultat=accorde");
  const nothing = attendreRetour("retour", () => Promise.reject(new Error("no browser")));
  await jest.advanceTimersByTimeAsync(5000);
  await expect(nothing).resolves.toBeNull();
});

test("the query of an address", () => {
  expect(["a://b?c=1#d", "a://b"].map(requeteDe)).toEqual(["c=1", ""]);
});
