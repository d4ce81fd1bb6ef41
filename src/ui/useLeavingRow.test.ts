import { renderHook } from "@testing-library/react-native";
import { useLeavingRow } from "./useLeavingRow";

let now = 0;
beforeEach(() => {
  now += 1_000_000;
  jest.spyOn(Date, "now").mockImplementation(() => now);
});
afterEach(() => jest.restoreAllMocks());

const aRow = (id: number) =>
  renderHook(({ row }: { row: number }) => useLeavingRow(row), { initialProps: { row: id } });

test.each([
  // its answer comes after, the next row's button is pressed after that: does it act
  [0, 180, false],
  [2000, 180, false],
  [2000, 499, false],
  [2000, 500, true],
])("a row leaves %d ms after its press; a tap %d ms later acts: %s", (answer, later, acts) => {
  const done: number[] = [];
  const first = aRow(1);
  const next = aRow(2);
  first.result.current(() => done.push(1));
  now += answer;
  first.unmount();
  now += later;
  next.result.current(() => done.push(2));
  expect(done).toEqual(acts ? [1, 2] : [1]);
});

test("a list that draws the next row in the same place counts as a leaving; scrolling doesn't", () => {
  const done: number[] = [];
  const cell = aRow(1);
  cell.rerender({ row: 2 }); // scrolled
  cell.result.current(() => done.push(2));
  now += 2000;
  cell.rerender({ row: 3 }); // the row that was pressed has left
  cell.result.current(() => done.push(3));
  expect(done).toEqual([2]);
});
