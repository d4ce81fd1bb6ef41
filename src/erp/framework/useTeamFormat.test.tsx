import { renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { IntlProvider } from "use-intl";
import { MESSAGES } from "@/messages";
import { useTeamFormat } from "./useTeamFormat";

const formatIn = (locale: "fr" | "en") => {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <IntlProvider locale={locale} messages={MESSAGES[locale]} timeZone="Africa/Kinshasa">
      {children}
    </IntlProvider>
  );
  return renderHook(useTeamFormat, { wrapper }).result.current;
};

test("periods and durations read right in both languages", () => {
  const [fr, en] = [formatIn("fr"), formatIn("en")];
  expect([7.5, 0.25, 8, 1.999, 0.1].map(fr.hours)).toEqual(["7 h 30", "0 h 15", "8 h", "2 h", "0 h 06"]);
  expect([en.hours(7.5), en.days(0.5), en.days(1)]).toEqual(["7h 30", "0.5 days", "1 day"]);
  expect([fr.days(0.5), fr.days(2), fr.hoursLong(1.5)]).toEqual(["0,5 jour", "2 jours", "1,5 heure"]);
  expect(fr.range("2024-06-03", "2024-06-03")).toBe("lun. 3 juin");
  expect(fr.range("2024-06-03", "2024-06-07")).toBe("lun. 3 juin → ven. 7 juin");
});
