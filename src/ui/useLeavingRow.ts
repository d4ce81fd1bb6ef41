import { isSecondTap, placeChanged, watchPlace } from "./secondTap";
import { useLeaving } from "./useLeaving";

const rows = watchPlace(Number.POSITIVE_INFINITY); // where one leaves, all others move

function leaveRow(): void {
  rows.changed();
  placeChanged();
}

/**
 * For a button that takes its own row away: the next row moves under the finger, and the second tap of a double tap would
 * act on that one too. A row may leave only with the answer, so the time counts from its leaving as well.
 */
export function useLeavingRow(row: string | number): (act: () => void) => void {
  const notePress = useLeaving(row, leaveRow); // a list draws another row in the place of one that left
  return (act) => {
    if (isSecondTap() || rows.isSecondTap()) return;
    notePress();
    placeChanged(); // the same button may now undo it
    act();
  };
}
