// What the address of a space's screen may hold. Both go into the paths of the API, where "../admin" would ask for something else.

export const isSubdomain = (value: unknown): value is string =>
  typeof value === "string" && /^[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?$/.test(value);

/** The id that a text of the address names; NaN where it names none. */
export function recordId(value: unknown): number {
  const id = /^\d+$/.test(String(value)) ? Number(value) : 0;
  return Number.isSafeInteger(id) && id > 0 ? id : Number.NaN;
}

type Route = { name: string; params?: object };
/** The parts that an address gives to its route: "[space]" and "[id]" → "space" and "id". */
export const dynamicParts = ({ name }: Route): string[] =>
  (name.match(/\[\w+\]/g) ?? []).map((part) => part.slice(1, -1));

/** What they hold: screens of one route differ by it. */
export const recordOf = (route: Route): string =>
  dynamicParts(route)
    .map((part) => route.params?.[part as keyof typeof route.params])
    .join("/");
