import { localeAtStart } from "./LocaleProvider";

test.each([
  [null, "en", "en"],
  [null, "fr", "fr"],
  [null, "sw", "fr"],
  [null, undefined, "fr"],
  ["de", "en", "en"],
  ["en", "fr", "en"],
  ["fr", "en", "fr"],
])("stored %s on a phone in %s: %s", (stored, phone, locale) => {
  expect(localeAtStart(stored, phone)).toBe(locale);
});
