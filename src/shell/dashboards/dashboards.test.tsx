/*
 * Checks the dashboard sections from two sides. The sizing functions are called directly with
 * numbers worked out by hand, while the sections are rendered through DashboardSection and looked
 * up by what a screen reader would say. The small builders at the top make the sections, so each
 * test states just the values it is about.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import type { AccueilDashboardSection, DashboardSectionOf } from "@/contract/accueil";
import { withTexts } from "@/ui/testing/withTexts";
import { barHeight, barWidth, columnAt, isLabelled, labelLeft, peakOf } from "./columns";
import { DashboardSection } from "./DashboardSection";
import { fillOf } from "./RankedBars";

/**
 * The double cast lets a test pass a partial section, or a type that the contract does not know.
 */
const section = (more: object) =>
  ({
    key: "s",
    title: "Par mois",
    empty: "Rien sur la période",
    rows: [],
    ...more,
  }) as unknown as AccueilDashboardSection;
/**
 * With `current` left at -1, no month is marked as the current one.
 */
const months = (values: (number | null)[], current = -1, series = ["Facturé"]) =>
  section({
    type: "columns",
    series,
    rows: values.map((value, index) => ({
      key: String(index),
      label: `m${index}`,
      title: `mois ${index} : ${value} $`,
      values: [value],
      texts: [`${value} $`],
      current: index === current,
    })),
  }) as DashboardSectionOf<"columns">;
const show = (shown: AccueilDashboardSection, onOpen = jest.fn()) => ({
  onOpen,
  ...render(<DashboardSection section={shown} onOpen={onOpen} />, { wrapper: withTexts() }),
});

test("columns are drawn to scale, within what can be seen and tapped", () => {
  // Number(null) is 0, so a month without a value cannot turn the peak into NaN.
  expect(peakOf([{ values: [-5, null] }, { values: [3] }])).toBe(3);
  // 1 of 1000 would be 0.112 points high and is raised to 2.
  expect([1000, 500, 1, 0, -4].map((value) => barHeight(value, 1000))).toEqual([112, 56, 2, 0, 0]);
  // Two series in a slot of 20 share 12.4 less a gap of 2, so 5.2 each; the ends of the range are
  // 3 and 24.
  expect([barWidth(300, 1), barWidth(20, 1), barWidth(20, 2), barWidth(0, 2)]).toEqual([24, 12.4, 5.2, 3]);
  // Each column is 30 wide; a touch at -3 or 360 lands outside and is held to the first or last
  // column.
  expect([-3, 0, 29, 30, 359, 360].map((x) => columnAt(x, 360, 12))).toEqual([0, 0, 0, 1, 11, 11]);
  // The middle label is centred at 165 and starts 28 before it, at 137. The outer two would start
  // at -13 and 317 and are held to 0 and 304.
  expect([0, 5, 11].map((index) => labelLeft(index, 360, 12))).toEqual([0, 137, 304]);
  const labelled = (count: number) =>
    Array.from({ length: count }, (_, i) => i + 1).filter((i) => isLabelled(i - 1, count));
  expect([labelled(12), labelled(7)]).toEqual([
    [3, 6, 9, 12],
    [1, 4, 7],
  ]);
});

// In the rows with a `pct`, the value plays no part: 9 out of 9 with a `pct` of 0 fills nothing.
test.each([
  [{ value: -100 }, 100, 100],
  [{ value: 25 }, 100, 25],
  [{ value: 9, pct: 0.5 }, 100, 2],
  [{ value: 9, pct: 140 }, 9, 100],
  [{ value: 9, pct: 0 }, 9, 0],
  [{ value: 0 }, 0, 0],
])("a ranked bar of %j, the largest being %d, fills %d %%", (row, largest, fill) => {
  expect(fillOf(row, largest)).toBe(fill);
});

test("a tapped column is read out, and the last one when a later answer has fewer", () => {
  const { rerender } = show(months([1, 2, 3, 4], 1));
  const readout = (index: number) => screen.getByRole("slider", { name: new RegExp(`mois ${index} :`) });
  fireEvent(readout(1), "layout", { nativeEvent: { layout: { width: 400 } } });
  // 350 of 400 over four columns is 3.5, which falls in column 3.
  fireEvent(readout(1), "responderRelease", { nativeEvent: { locationX: 350 } });
  // Already on the last column, the step forward must stay there.
  fireEvent(readout(3), "accessibilityAction", { nativeEvent: { actionName: "increment" } });
  expect(readout(3)).toBeOnTheScreen();
  rerender(<DashboardSection section={months([7, 8])} onOpen={() => {}} />);
  // Column 3 is gone, so the step back starts from column 1, the one shown.
  fireEvent(readout(1), "accessibilityAction", { nativeEvent: { actionName: "decrement" } });
  expect(readout(0)).toBeOnTheScreen();
});

test("the months are listed on request, the latest first", () => {
  show(months([1, 2]));
  fireEvent.press(screen.getByRole("button", { name: "Voir le détail par mois" }));
  expect(screen.getAllByLabelText(/^mois \d, /).map((row) => row.props["aria-label"])).toEqual([
    "mois 1, 2 $",
    "mois 0, 1 $",
  ]);
});

// Zeros and nulls count as nothing to show, but a negative value does not. A section of an unknown
// type that has rows is not called empty either.
test.each([
  [months([0, null, 0]), true],
  [months([0, -3]), false],
  [section({ type: "bars" }), true],
  [section({ type: "new", rows: [{ key: "a", title: "Autre" }] }), false],
])("a section without anything to show says so", (shown, isEmpty) => {
  show(shown);
  expect(!!screen.queryByText("Rien sur la période")).toBe(isEmpty);
});

test("a table's row is said cell by cell, each with its heading", () => {
  const cells = [
    { text: "Kivu SARL", sub: "FAC/7" },
    { text: "3 mars" },
    { text: "", badge: "12 j" },
    { text: "40 $" },
  ];
  const columns = ["Client", "Échéance", "Retard", "Reste dû"];
  show(
    section({
      type: "table",
      columns,
      rows: [
        { key: "1", cells },
        { key: "2", cells: cells.slice(0, 2) },
      ],
    }),
  );
  expect(
    screen.getByLabelText("Client Kivu SARL FAC/7, Échéance 3 mars, Retard 12 j, Reste dû 40 $"),
  ).toBeOnTheScreen();
  // Both rows draw this heading: the second cell is a middle one with four cells as with two.
  expect(screen.getAllByText("Échéance")).toHaveLength(2);
  expect(screen.queryByText("Reste dû")).toBeNull(); // beside the first cell, it needs no heading
});

test("a listed row opens its dashboard, if it has one", () => {
  const rows = [
    { key: "1", title: "Ventes", app: "ventes" },
    { key: "2", title: "Divers" },
  ];
  const { onOpen } = show(section({ type: "list", rows }));
  fireEvent.press(screen.getByRole("button", { name: "Ventes" }));
  expect(onOpen.mock.calls).toEqual([["ventes"]]);
  // Without an `app` there is nothing to open, so the row is no button.
  expect(screen.queryByRole("button", { name: "Divers" })).toBeNull();
});
