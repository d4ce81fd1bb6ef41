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
  ["1,500", 1.5, "1,5", { value: 1, decimals: 2 }],
  ["", undefined, "4", { value: 4 }],
  ["deux", undefined, "4", { value: 4 }],
  ["4", undefined, "4", { value: 4 }],
])("%s typed reports %s and leaves %s", (text, reported, left, props) => {
  const { report, input } = open(props);
  fireEvent.changeText(input(), text);
  expect(input().props.value).toBe(text);
  expect(report.mock.calls).toEqual(reported === undefined ? [] : [[reported]]);
  fireEvent(input(), "blur");
  expect(input().props.value).toBe(left);
});

test.each([
  ["the number from before", {}, "12"],
  ["nothing, where its owner takes that", { emptied: null }, ""],
  ["what its owner makes of nothing", { emptied: 0 }, "0"],
])("a field erased digit by digit leaves %s", (_, props, left) => {
  const { input } = open({ value: 12, ...props });
  for (const text of ["1", ""]) fireEvent.changeText(input(), text);
  expect(input().props.value).toBe("");
  fireEvent(input(), "blur");
  expect(input().props.value).toBe(left);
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
