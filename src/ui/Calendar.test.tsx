import { fireEvent, render, screen } from "@testing-library/react-native";
import { StyleSheet, type ViewStyle } from "react-native";
import { Calendar, monthFrom, monthGrid } from "./Calendar";
import { DateField } from "./DateField";
import { withTexts } from "./testing/withTexts";

afterEach(() => jest.useRealTimers());

test.each([
  ["2021-02", "2021-02-01", "2021-02-28", 28],
  ["2024-12", "2024-11-25", "2025-01-05", 42],
  ["2024-02", "2024-01-29", "2024-03-03", 35],
])("%s is laid out from %s to %s", (month, first, last, cells) => {
  const grid = monthGrid(month);
  expect([grid[0], grid.at(-1), grid.length]).toEqual([first, last, cells]);
});

test("months go on over the year's end", () => {
  expect([monthFrom("2025-01", -1), monthFrom("2024-12", 1)]).toEqual(["2024-12", "2025-01"]);
});

test("only days within the bounds can be picked, whatever month shows", () => {
  // Half past midnight in Lubumbashi, where the phone may be: in the space it is still the 5th.
  jest.useFakeTimers({ now: new Date("2024-03-05T22:30:00Z") });
  const pick = jest.fn();
  const { rerender } = render(<Calendar value="2024-03-04" min="2024-03-04" max="2024-03-05" onPick={pick} />, {
    wrapper: withTexts(),
  });
  fireEvent.press(screen.getByRole("button", { name: "mercredi 6 mars 2024" }));
  fireEvent.press(screen.getByRole("button", { name: "mardi 5 mars 2024" }));
  fireEvent.press(screen.getByRole("button", { name: "Aujourd'hui" }));
  expect(pick.mock.calls).toEqual([["2024-03-05"], ["2024-03-05"]]);

  fireEvent.press(screen.getByRole("button", { name: "Mois suivant" }));
  expect(screen.getByText("Avril 2024")).toBeOnTheScreen();
  expect(screen.getByRole("button", { name: "lundi 1 avril 2024" })).toBeDisabled();

  rerender(<Calendar value="2024-03-05" onPick={pick} />);
  expect(screen.queryByRole("button", { name: "Aujourd'hui" })).toBeNull();
  rerender(<Calendar max="2024-03-04" onPick={pick} />);
  expect(screen.queryByRole("button", { name: "Aujourd'hui" })).toBeNull();
});

type Drawn = { props: { style?: ViewStyle }; children: Drawn[] | null };
const all = (node: Drawn): Drawn[] => [
  node,
  ...(node.children ?? []).flatMap((child) => (child.props ? all(child) : [])),
];

test("each week is a row of seven that can't wrap: every day stands under its own weekday", () => {
  render(<Calendar value="2024-03-04" onPick={() => {}} />, { wrapper: withTexts() });
  const styleOf = ({ props }: Drawn): ViewStyle => StyleSheet.flatten(props.style) ?? {};
  const nodes = all(screen.toJSON() as unknown as Drawn);
  expect(nodes.filter((node) => styleOf(node).flexWrap)).toEqual([]);
  const weeks = nodes.filter((node) => styleOf(node).flexDirection === "row" && node.children?.length === 7);
  expect(weeks).toHaveLength(1 + 5); // the weekdays' names, and the weeks
});

test("a date field says its day in full, and can be emptied", () => {
  jest.useFakeTimers();
  const change = jest.fn();
  const { rerender } = render(<DateField label="Échéance" value="2024-03-05" onChange={change} clearable />, {
    wrapper: withTexts(),
  });
  fireEvent.press(screen.getByRole("button", { name: "Échéance, mardi 5 mars 2024" }));
  fireEvent.press(screen.getByRole("button", { name: "Effacer" }));
  expect(change).toHaveBeenCalledWith(null);
  rerender(<DateField label="Échéance" value={null} onChange={change} clearable />);
  expect(screen.getByRole("button", { name: "Échéance, Non renseignée" })).toHaveTextContent("Choisir");
});
