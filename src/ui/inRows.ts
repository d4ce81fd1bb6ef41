/**
 * Cells that must stand under one another, in rows of their own. One wrapping row won't do: a phone's layout adds
 * up seven sevenths to more than the whole, and moves the last cell to the next row.
 */
export const inRows = <Cell>(cells: readonly Cell[], length: number): Cell[][] =>
  Array.from({ length: Math.ceil(cells.length / length) }, (_, row) => cells.slice(row * length, (row + 1) * length));
