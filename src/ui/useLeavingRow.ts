import { useLayoutEffect } from "react";

const SECOND_TAP = 500; // milliseconds

type RowId = string | number;

let lastTap = 0;
let pressed: RowId | undefined; // the row on its way out

function press(row: RowId, act: () => void): void {
  const isSecond = Date.now() - lastTap < SECOND_TAP;
  lastTap = Date.now();
  if (isSecond) return;
  pressed = row;
  act();
}

function leave(row: RowId): void {
  if (pressed !== row) return;
  pressed = undefined;
  lastTap = Date.now();
}

/**
 * For a button that takes its own row away: the next row moves under the finger, and the second tap of a double tap would
 * act on that one too. A row may leave only with the answer, so the time counts from its leaving as well.
 */
export function useLeavingRow(row: RowId): (act: () => void) => void {
  useLayoutEffect(() => () => leave(row), [row]); // a list draws another row in the place of one that left
  return (act) => press(row, act);
}
