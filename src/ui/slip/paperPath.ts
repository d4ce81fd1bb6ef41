const CORNER = 6;
const NOTCH = 8; // radius of each half circle
const INSET = 14; // from a side to the centre of the nearest notch
const SPACING = 40; // between two centres, as near as whole gaps allow

/** Where the notches of both edges lie. */
export function holeCenters(width: number): number[] {
  const inner = width - 2 * INSET;
  if (inner <= 0) return [];
  const gaps = Math.max(1, Math.round(inner / SPACING));
  return Array.from({ length: gaps + 1 }, (_, index) => INSET + (inner * index) / gaps);
}

/** The outline of the paper as SVG path data, clockwise from the top left corner. */
export function paperPath(width: number, height: number): string {
  const corner = (x: number, y: number) => `A${CORNER} ${CORNER} 0 0 1 ${x} ${y}`;
  const notch = (from: number, to: number, y: number) => `L${from} ${y}A${NOTCH} ${NOTCH} 0 0 0 ${to} ${y}`;
  const centers = holeCenters(width);
  return [
    `M0 ${CORNER}`,
    corner(CORNER, 0),
    ...centers.map((x) => notch(x - NOTCH, x + NOTCH, 0)),
    `L${width - CORNER} 0`,
    corner(width, CORNER),
    `L${width} ${height - CORNER}`,
    corner(width - CORNER, height),
    ...[...centers].reverse().map((x) => notch(x + NOTCH, x - NOTCH, height)),
    `L${CORNER} ${height}`,
    corner(0, height - CORNER),
    "Z",
  ].join("");
}
