import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import type { Locale } from "@/messages";
import { MoneyField } from "./MoneyField";
import { withTexts } from "./testing/withTexts";

type Given = { start?: number | null; currency?: string; locale?: Locale };
type FormProps = Omit<Given, "locale"> & { onReport: (value: number | null) => void };

function Form({ start = null, onReport, ...props }: FormProps) {
  const [value, setValue] = useState(start);
  const change = (next: number | null) => {
    onReport(next);
    setValue(next);
  };
  return <MoneyField label="Montant" hint="Reste 40" value={value} onChange={change} cdfRate={2850} {...props} />;
}

function open({ locale, ...props }: Given = {}) {
  const reports: (number | null)[] = [];
  render(<Form {...props} onReport={(value) => reports.push(value)} />, { wrapper: withTexts(locale) });
  const input = () => screen.getByLabelText("Montant");
  return {
    reports,
    shown: () => input().props.value,
    isRefused: () => screen.queryByText(/invalid/i) !== null,
    enter: () => fireEvent(input(), "focus"),
    type: (text: string) => fireEvent.changeText(input(), text),
    leave: () => fireEvent(input(), "blur"),
  };
}

test.each<[text: string, reported: number | null, left: string, given?: Given]>([
  ["1 234,5", 1234.5, "1\u00a0234,50"],
  ["1\u202f234.5", 1234.5, "1\u00a0234,50"],
  ["12.", 12, "12,00"],
  ["12,3456", 12.35, "12,35"],
  ["1500,6", 1501, "1\u00a0501", { currency: "CDF" }],
  ["1234.5", 1234.5, "1,234.50", { locale: "en" }],
  // fifteen hundred, or one and a half? Neither: what was typed stays, refused
  ["1.500", null, "1.500"],
  ["1,500", null, "1,500", { locale: "en" }],
  ["1.500", 1500, "1\u00a0500", { currency: "CDF" }], // francs have no decimals
  ["1500.000", null, "1500.000", { currency: "CDF" }],
  ["0,500", null, "0,500", { currency: "CDF" }], // half a franc, not five hundred
  ["1.500,000", null, "1.500,000", { currency: "CDF" }],
  ["1,234.50", null, "1,234.50", { locale: "en" }],
  ["1. 500", null, "1. 500"],
  ["douze", null, "douze"],
  ["-5", null, "-5"],
  ["2e5", null, "2e5"],
])("%s typed reads as %s", (text, reported, left, given = {}) => {
  const field = open(given);
  field.enter();
  field.type(text);
  expect([field.reports.at(-1), field.shown(), field.isRefused()]).toEqual([reported, text, reported === null]);
  field.leave();
  expect([field.shown(), field.isRefused()]).toEqual([left, reported === null]);
});

test("an amount loses its grouping while it is edited, so that shortening it can't make it a thousand times smaller", () => {
  const field = open({ start: 1234.5, locale: "en" });
  expect(field.shown()).toBe("1,234.50");
  field.enter();
  expect(field.shown()).toBe("1234.50");
  field.type("1234");
  expect(field.reports).toEqual([1234]);
  field.type("");
  field.leave();
  expect([field.reports.at(-1), field.shown()]).toEqual([null, ""]);
});

test.each([
  ["USD", 10, "≈ 28\u00a0500\u00a0FC"],
  ["USD", 0, "Reste 40"],
  ["EUR", 10, "Reste 40"], // the rate is the dollar's
  ["CDF", 10, "Reste 40"],
])("under %s %d stands %s", (currency, start, hint) => {
  open({ currency, start });
  expect(screen.getByText(hint)).toBeOnTheScreen();
});
