import { now } from "./clock";
import { notFound } from "./refusals";

export type Row = { id: number; writeDate: string };
/** Where tables live: one for each space, and one for the platform itself. */
export type Store = { tables: Map<string, Table<Row>> };

let undo: (() => void)[] | undefined;
/** All that a rule changes, or nothing if it throws. Rules are synchronous, so none can see half of another. */
export function atomically<T>(run: () => T, keep: (result: T) => boolean = () => true): T {
  const steps: (() => void)[] = (undo = []);
  let done = false;
  try {
    const result = run();
    done = keep(result);
    return result;
  } finally {
    undo = undefined;
    if (!done) for (const step of steps.reverse()) step();
  }
}

let writes = 0;
/** "2026-01-31 08:15:00.123456": never the same twice. */
const stamp = () =>
  now()
    .toISOString()
    .replace("T", " ")
    .replace("Z", String(writes++ % 1000).padStart(3, "0"));

export class Table<T extends Row> {
  private rows = new Map<number, T>();
  private lastId = 0;

  all = () => [...this.rows.values()];
  where = (test: (row: T) => unknown) => this.all().filter(test);
  find = (id: number | null | undefined) => this.rows.get(id ?? 0);
  get = (id: number): T => this.rows.get(id) ?? notFound();

  add(values: Omit<T, keyof Row>): T {
    const row = { ...values, id: ++this.lastId, writeDate: stamp() } as T;
    this.rows.set(row.id, row);
    undo?.push(() => this.rows.delete(row.id));
    return row;
  }
  /** Members that are undefined stay as they are. */
  change(row: T, values: Partial<Omit<T, keyof Row>>): T {
    const before = { ...row };
    undo?.push(() => Object.assign(row, before));
    for (const [name, value] of Object.entries(values))
      if (value !== undefined) row[name as keyof T] = value as T[keyof T];
    row.writeDate = stamp();
    return row;
  }
  remove(row: T) {
    this.rows.delete(row.id);
    undo?.push(() => this.rows.set(row.id, row));
  }
}

/** Declares a table; what it gives finds that table in a store: `contacts(space).get(12)`. */
export const table =
  <T extends Row>(name: string) =>
  (store: Store): Table<T> => {
    if (!store.tables.has(name)) store.tables.set(name, new Table<Row>());
    return store.tables.get(name) as unknown as Table<T>;
  };
