import { fireEvent, render, screen } from "@testing-library/react-native";
import { type ComponentProps, useState } from "react";
import { NumberField } from "./NumberField";
import { withTexts } from "./testing/withTexts";

type Props = Partial<ComponentProps<typeof NumberField>> & { emptied?: number | null };

function Form({ value: start = null, onChange, emptied, ...props }: Props) {
  const [value, setValue] = useState<number | null>(start);
  const change = (next: number) => {
    onChange?.(next);
    setValue(next);
  };
  const onEmpty = emptied === undefined ? undefined : () => setValue(emptied);
  return <NumberField label="Quantité" {...props} value={value} onChange={change} onEmpty={onEmpty} />;
}

function open(props: Props) {
  const report = jest.fn();
  render(<Form {...props} onChange={report} />, { wrapper: withTexts() });
  const input = () => screen.getByLabelText("Quantité");
  return { report, input, press: (name: string) => fireEvent.press(screen.getByRole("button", { name })) };
}
const LESS = "Diminuer : Quantité";
const MORE = "Augmenter : Quantité";

test.each<[text: string, reported: number | undefined, left: string, props: Props]>([
  ["150", 100, "100", { value: 1, max: 100 }],
  ["-5", 0, "0", { value: 3 }],
  ["2,6", 3, "3", { value: 1 }],
  ["2,346", 2.35, "2,35", { value: 1, decimals: 2 }],
  ["1200", 1200, "1200", { value: 1 }],
  ["1,500", 1500, "1500", { value: 1 }],
  ["0,500", 1, "1", { value: 3 }],
  ["1,500", 1.5, "1,5", { value: 1, decimals: 2 }],
  ["", undefined, "4", { value: 4 }],
  ["deux", undefined, "4", { value: 4 }],
  ["4", undefined, "4", { value: 4 }],
])("%s typed reports %s and leaves %s", (text, reported, left, props) => {
  const { report, input } = open(props);
  fireEvent(input(), "focus");
  fireEvent.changeText(input(), text);
  expect(input().props.value).toBe(text);
  expect(report.mock.calls).toEqual(reported === undefined ? [] : [[reported]]);
  fireEvent(input(), "blur");
  expect(input().props.value).toBe(left);
});

test.each([
  ["erased digit by digit leaves the number from before", ["1", ""], {}, "12"],
  ["erased digit by digit leaves nothing, where its owner takes that", ["1", ""], { emptied: null }, ""],
  ["erased digit by digit leaves what its owner makes of nothing", ["1", ""], { emptied: 0 }, "0"],
  ["with what is no number leaves the number from before", ["1", "1,", "1,,", "1,,5"], {}, "12"],
  ["with what is no number keeps it, where none is left", ["1", "1,", "1,,", "1,,5"], { emptied: null }, "1,,5"],
  ["of a quantity takes no 0 for the least there can be", ["0"], { min: 0.01, decimals: 2 }, "12"],
])("a field %s", (_, texts, props, left) => {
  const { input } = open({ value: 12, ...props });
  fireEvent(input(), "focus");
  for (const text of texts) fireEvent.changeText(input(), text);
  expect(input().props.value).toBe(texts.at(-1));
  fireEvent(input(), "blur");
  expect(input().props.value).toBe(left);
});

test.each<[text: string, told: string | null, props: Props]>([
  ["150", "Ce sera 100 %.", { max: 100, unit: "%" }],
  ["12,5", "Ce sera 13.", {}],
  ["1,,5", "Ce sera 12.", {}],
  ["", "Ce sera 12.", {}],
  ["7", null, {}],
])("a number that isn't the one typed is told beforehand: %s", (text, told, props) => {
  const { input } = open({ value: 12, ...props });
  fireEvent(input(), "focus");
  fireEvent.changeText(input(), text);
  expect(screen.queryByText(/^Ce sera/)?.props.children ?? null).toBe(told);
  fireEvent(input(), "blur");
  expect(screen.queryByText(/^Ce sera/)).toBeNull();
});

test("the buttons count within the bounds", () => {
  const { input, press } = open({ min: 0, max: 10, step: 4 });
  expect(screen.getByRole("button", { name: LESS })).toBeDisabled();
  press(MORE);
  press(MORE);
  fireEvent.changeText(input(), "8,4");
  press(MORE);
  expect(input().props.value).toBe("10");
  expect(screen.getByRole("button", { name: MORE })).toBeDisabled();
  press(LESS);
  expect(input().props.value).toBe("6");
});

test("a quantity that may be typed as a fraction is counted down to one", () => {
  const { input, press } = open({ value: 2, min: 0.01, countMin: 1, decimals: 2 });
  press(LESS);
  expect(input().props.value).toBe("1");
  expect(screen.getByRole("button", { name: LESS })).toBeDisabled();
  fireEvent.changeText(input(), "0,5");
  expect(input().props.value).toBe("0,5");
});
