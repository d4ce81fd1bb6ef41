/** What a screen reader says of a thing made of several texts; absent ones are left out. */
export const say = (...parts: (string | number | false | null | undefined)[]): string =>
  parts.filter((part) => part || part === 0).join(", ");
