import type { Principal } from "@/contract/mobile";
import { localStore } from "@/core/localStore";
import { fingerprint, markOnboardingSeen, personKey } from "./seen";

const employee = (login: string, id = "1") => ({ kind: "space_user", login, space: { id } }) as Principal;

test("a person is known by a fingerprint, however the login was typed", () => {
  expect([fingerprint("abc"), fingerprint("")]).toEqual(["1a47e90b69f458df", "811c9dc55ad1e806"]);
  expect(personKey(employee(" Gerant "))).toBe(personKey(employee("gerant")));
  expect(personKey(employee("gerant", "2"))).not.toBe(personKey(employee("gerant")));
});

test("the phone remembers the last fifty", async () => {
  const clock = jest.spyOn(Date, "now");
  for (let person = 0; person < 51; person++) {
    clock.mockReturnValue(person);
    await markOnboardingSeen(employee(`e${person}`));
  }
  clock.mockRestore();
  const { v, seen } = (await localStore.getJSON<{ v: number; seen: Record<string, number> }>("tembra.onboarding"))!;
  expect([v, Object.keys(seen).length, Math.min(...Object.values(seen))]).toEqual([1, 50, 1]);
});
