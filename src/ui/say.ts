/** What a screen reader says of a thing made of several texts; absent ones are left out. */
export const say = (...parts: (string | number | false | null | undefined)[]): string =>
  parts.filter((part) => part || part === 0).join(", ");

/** For a view that a screen reader meets as one thing, with this label in place of its texts. */
export const asOne = (label: string) => ({ accessible: true, role: "group", "aria-label": label }) as const;

/** Short texts on one line: "Client · Goma". */
export const dots = (...parts: (string | number | false | null | undefined)[]): string =>
  parts.filter((part) => part || part === 0).join(" · ");
