import { renderHook } from "@testing-library/react-native";
import { touchAt } from "./testing/finger";
import { useLeavingRow } from "./useLeavingRow";

let now = 0;
beforeEach(() => {
  now += 1_000_000;
  jest.spyOn(performance, "now").mockImplementation(() => now);
});
afterEach(() => jest.restoreAllMocks());

const aRow = (id: number) =>
  renderHook(({ row }: { row: number }) => useLeavingRow(row), { initialProps: { row: id } });
/** Presses the button of the row that lies there. */
function tap(row: ReturnType<typeof aRow>, act: () => void, y = 300): void {
  touchAt(340, y, now);
  row.result.current(act);
}

test.each([
  // its answer comes after, the next row's button is pressed after that, there or further down: does it act
  [0, 180, 300, false],
  [2000, 180, 300, false],
  [2000, 180, 500, false], // this row, too, has just moved up
  [2000, 499, 300, false],
  [2000, 500, 300, true],
])("a row leaves %d ms after its press; a tap %d ms later at %d acts: %s", (answer, later, y, acts) => {
  const done: number[] = [];
  const first = aRow(1);
  const next = aRow(2);
  tap(first, () => done.push(1));
  jest.spyOn(Date, "now").mockReturnValue(0); // the phone's clock is set right meanwhile
  now += answer;
  first.unmount();
  now += later;
  tap(next, () => done.push(2), y);
  expect(done).toEqual(acts ? [1, 2] : [1]);
});

test("a list that draws the next row in the same place counts as a leaving; scrolling doesn't", () => {
  const done: number[] = [];
  const cell = aRow(1);
  cell.rerender({ row: 2 }); // scrolled
  tap(cell, () => done.push(2));
  now += 2000;
  cell.rerender({ row: 3 }); // the row that was pressed has left
  tap(cell, () => done.push(3));
  expect(done).toEqual([2]);
});
