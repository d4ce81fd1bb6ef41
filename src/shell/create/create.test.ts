import { MESSAGES } from "@/messages";
import { ERP_DOMAINS } from "@/shell/domains/manifests";
import { availableDomains } from "@/shell/domains/registry";
import { shell } from "@/shell/navigation/tabs";
import { CREATIONS, creationsIn, hasCreations } from "./creations";
import { setCreateAction } from "./useCreateAction";

const domains = availableDomains({ apps: ["ventes"], builtins: ["contacts", "agenda"] });

test("one creates in the space's own domains, as far as its ERP allows", () => {
  const offered = (allowed?: Parameters<typeof creationsIn>[1]) =>
    creationsIn(domains, allowed).map(({ action }) => action);
  expect(offered(["contact", "event", "invoice", "quotation"])).toEqual(["quotation", "contact"]);
  expect(hasCreations(domains, [])).toBe(false);
  expect(hasCreations(domains, undefined)).toBe(true); // the ERP hasn't said yet
  expect(hasCreations([], undefined)).toBe(false);
});

test("every creation has its text, and lies in a domain", () => {
  const read = (key: string) =>
    key.split(".").reduce<unknown>((tree, part) => (tree as Record<string, unknown> | undefined)?.[part], MESSAGES.fr);
  expect(CREATIONS.filter(({ labelKey }) => typeof read(labelKey) !== "string")).toEqual([]);
  expect(creationsIn(ERP_DOMAINS)).toHaveLength(CREATIONS.length);
});

test("the create button belongs to the newest claim that still stands", () => {
  const claim = (label: string) => ({ label, network: "queue" as const, onPress: () => {} });
  const shown = () => shell.get().createAction?.label;
  setCreateAction(1, claim("one"));
  setCreateAction(2, claim("two"));
  setCreateAction(1, claim("one again"));
  expect(shown()).toBe("two");
  setCreateAction(2, null);
  expect(shown()).toBe("one again");
  setCreateAction(1, null);
  expect(shell.get().createAction).toBeNull();
});
