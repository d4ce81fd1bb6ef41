import type { LookupOption, Named } from "@/contract/fields";

type Body<V> = { [name in keyof V]?: unknown };

/** A relation travels as its id, 0 when it is empty (its name ends in "Id"); a list of them as ids. */
function wire(name: string, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((item) => wire("", item));
  if (value && typeof value === "object" && "label" in value) return (value as LookupOption).id;
  return value === null && name.endsWith("Id") ? 0 : value;
}
const wired = (values: object) => Object.entries(values).map(([name, value]) => [name, wire(name, value)] as const);
const isEmpty = (name: string, value: unknown) =>
  value === null ||
  value === undefined ||
  (typeof value === "string" && !value.trim()) ||
  (Array.isArray(value) && !value.length) ||
  (value === 0 && name.endsWith("Id"));

/** The body of an update: the fields that differ from the baseline. */
export function changed<V extends object>(values: V, baseline: V): Body<V> {
  const before = Object.fromEntries(wired(baseline));
  return Object.fromEntries(
    wired(values).filter(([name, value]) => JSON.stringify(value) !== JSON.stringify(before[name])),
  ) as Body<V>;
}
/** The body of a creation: the fields that aren't empty. */
export const filled = <V extends object>(values: V) =>
  Object.fromEntries(wired(values).filter(([name, value]) => !isEmpty(name, value))) as Body<V>;

export const textsOf = <K extends string>(record: { [name in K]?: string | null } | undefined, ...names: K[]) =>
  Object.fromEntries(names.map((name) => [name, record?.[name] ?? ""])) as Record<K, string>;
export const option = (record: Named | null | undefined): LookupOption | null =>
  record ? { id: record.id, label: record.name } : null;
export const idOf = (chosen: LookupOption | null): number => chosen?.id ?? 0; // 0 empties the field
export const options = (records: Named[] | undefined): LookupOption[] =>
  (records ?? []).map(({ id, name }) => ({ id, label: name }));
