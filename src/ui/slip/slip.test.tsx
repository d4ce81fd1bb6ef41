import { render, screen } from "@testing-library/react-native";
import { withTexts } from "@/ui/testing/withTexts";
import { LeaderRow } from "./LeaderRow";
import { holeCenters, paperPath } from "./paperPath";
import { headerLayout } from "./SlipHeader";
import { SlipTotal } from "./SlipTotal";

test("notches are spread evenly between the corners", () => {
  expect([28, 29, 68, 100].map(holeCenters)).toEqual([[], [14, 15], [14, 54], [14, 50, 86]]);
  const wide = holeCenters(343);
  expect([wide.length, wide[0], wide[1], wide.at(-1)]).toEqual([9, 14, 53.375, 329]);
});

test("the paper's outline runs clockwise, its notches cut into both edges", () => {
  expect(paperPath(68, 200)).toBe(
    [
      "M0 6A6 6 0 0 1 6 0",
      "L6 0A8 8 0 0 0 22 0L46 0A8 8 0 0 0 62 0",
      "L62 0A6 6 0 0 1 68 6L68 194A6 6 0 0 1 62 200",
      "L62 200A8 8 0 0 0 46 200L22 200A8 8 0 0 0 6 200",
      "L6 200A6 6 0 0 1 0 194Z",
    ].join(""),
  );
});

test.each([
  [390, 1, "x".repeat(15), false, 2],
  [390, 1, "x".repeat(16), true, 2],
  [390, 1, `${"x".repeat(15)} ${"y".repeat(15)}`, false, 2],
  [390, 1, "x".repeat(31), true, 1],
  [360, 1.5, "", true, 2],
  [1280, 1, "x".repeat(31), true, 2],
])(
  "in a window %d wide, at font scale %d, a header for %s stacks: %s",
  (window, scale, issuer, isStacked, issuerLines) => {
    expect(headerLayout(window, scale, issuer)).toEqual({ isStacked, issuerLines });
  },
);

test("a line of a slip is said as one, an offered amount struck through", () => {
  render(<LeaderRow label="Savon" quantity={2} detail="Offert" value="3,00 $" strike valueColor="red" />);
  expect(screen.getByLabelText("Savon × 2, Offert, 3,00 $")).toBeOnTheScreen();
  expect(screen.getByText("3,00 $")).toHaveStyle({ textDecorationLine: "line-through", color: "#4A5770" });
});

test.each([
  ["USD", 0, 1],
  ["CDF", 5000, 0],
])("a total in %s has its worth in francs beside it or not", (currency, amountCdf, count) => {
  render(<SlipTotal label="Total" amount={1} {...{ currency, amountCdf }} />, { wrapper: withTexts() });
  expect(screen.queryAllByText(/≈/)).toHaveLength(count);
});
