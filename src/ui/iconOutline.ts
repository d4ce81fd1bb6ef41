/** A stroke of an icon as its library lists it: the name of an SVG shape, and its attributes. */
export type Stroke = [shape: string, attributes: Record<string, string>];

/** All strokes of an icon as the data of one path. */
export const outlineOf = (strokes: Stroke[]): string => strokes.map(pathOf).join("");

function pathOf([shape, attributes]: Stroke): string {
  const { d, points, x1, y1, x2, y2 } = attributes;
  if (shape === "path") return `M0 0${d}`; // a first move may be relative
  if (shape === "line") return `M${x1} ${y1}L${x2} ${y2}`;
  if (points) return `M${points}${shape === "polygon" ? "z" : ""}`;

  const number = (...names: string[]) => Number(names.map((name) => attributes[name]).find(Boolean) ?? 0);
  const rx = number("r", "rx", "ry");
  const ry = number("r", "ry", "rx");
  if (shape === "rect") return rounded(number("x"), number("y"), number("width"), number("height"), rx, ry);
  const ring = rounded(number("cx") - rx, number("cy") - ry, 2 * rx, 2 * ry, rx, ry); // a circle or an ellipse
  return attributes.fill ? `${ring}M${attributes.cx} ${attributes.cy}h.01` : ring; // only dots are filled
}

function rounded(x: number, y: number, width: number, height: number, radiusX: number, radiusY: number): string {
  const rx = Math.min(radiusX, width / 2);
  const ry = Math.min(radiusY, height / 2);
  const corner = (toX: number, toY: number) => (rx ? `A${rx} ${ry} 0 0 1 ${toX} ${toY}` : "");
  const right = x + width;
  const bottom = y + height;
  return (
    `M${x + rx} ${y}H${right - rx}${corner(right, y + ry)}V${bottom - ry}${corner(right - rx, bottom)}` +
    `H${x + rx}${corner(x, bottom - ry)}V${y + ry}${corner(x + rx, y)}z`
  );
}
