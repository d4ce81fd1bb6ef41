// The sizes of the monthly columns, in points.

export const PLOT_HEIGHT = 112;
export const BAR_GAP = 2;
export const LABEL_WIDTH = 56;

type Valued = { values: (number | null)[] };

const within = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value));

export const peakOf = (rows: Valued[]): number => Math.max(0, ...rows.flatMap(({ values }) => values.map(Number)));

export const barWidth = (slot: number, series: number): number =>
  within((0.62 * slot - BAR_GAP * (series - 1)) / series, 3, 24);

/** A small value keeps a visible bar; a negative one has none. */
export const barHeight = (value: number, peak: number): number =>
  value > 0 ? Math.max(2, (value / peak) * PLOT_HEIGHT) : 0;

export const columnAt = (x: number, width: number, count: number): number =>
  within(Math.floor((x / width) * count), 0, count - 1);

/** The last column has a label, and every third before it. */
export const isLabelled = (index: number, count: number): boolean => (count - 1 - index) % 3 === 0;

/** A label lies under its column, as far as the plot's ends allow. */
export const labelLeft = (index: number, width: number, count: number): number =>
  within((width / count) * (index + 0.5) - LABEL_WIDTH / 2, 0, width - LABEL_WIDTH);
