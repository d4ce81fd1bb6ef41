import { renderHook, waitFor } from "@testing-library/react-native";
import { useTimeZone } from "use-intl";
import { LocaleProvider, localeAtStart } from "./LocaleProvider";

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

test("hours are the space's, whatever zone the phone is set to", async () => {
  const { result } = renderHook(() => useTimeZone(), { wrapper: LocaleProvider });
  await waitFor(() => expect(result.current).toBe("Africa/Kinshasa"));
});
