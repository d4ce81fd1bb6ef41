import { now } from "./clock";
import { notFound } from "./refusals";

export type Row = { id: number; writeDate: string };
/** Where tables live: one for each space. */
export type Store = { tables: Map<string, Table<Row>> };

let undo: (() => void)[] | undefined;

/** All that a rule changes, or nothing if it throws. Rules are synchronous, so none can see half of another. */
export function atomically<T>(rule: () => T, keeps: (result: T) => boolean = () => true): T {
  const steps: (() => void)[] = [];
  undo = steps;
  let isKept = false;
  try {
    const result = rule();
    isKept = keeps(result);
    return result;
  } finally {
    undo = undefined;
    if (!isKept) for (const step of steps.reverse()) step();
  }
}

let writes = 0;
/** "2026-01-31 08:15:00.123456": never the same twice. */
const stamp = () => {
  const [day, time] = now().toISOString().replace("Z", "").split("T");
  writes = (writes + 1) % 1000;
  return `${day} ${time}${String(writes).padStart(3, "0")}`;
};

export class Table<T extends Row> {
  private rows = new Map<number, T>();
  private lastId = 0;

  all = () => [...this.rows.values()];
  where = (test: (row: T) => unknown) => this.all().filter(test);
  find = (id: number | null | undefined) => this.rows.get(id ?? 0);
  /** Refuses with `not_found`. */
  get = (id: number): T => this.rows.get(id) ?? notFound();

  add(values: Omit<T, keyof Row>): T {
    this.lastId += 1;
    const row = { ...values, id: this.lastId, writeDate: stamp() } as T;
    this.rows.set(row.id, row);
    undo?.push(() => this.rows.delete(row.id));
    return row;
  }

  remove(row: T): void {
    this.rows.delete(row.id);
    undo?.push(() => {
      this.rows = new Map([...this.rows, [row.id, row] as const].sort(([a], [b]) => a - b));
    });
  }

  /** Members that are undefined stay as they are. A list inside a row is changed by a new list, or it can't be undone. */
  change(row: T, values: Partial<Omit<T, keyof Row>>): T {
    const before = { ...row };
    undo?.push(() => Object.assign(row, before));
    const given = Object.entries(values).filter(([, value]) => value !== undefined);
    return Object.assign(row, Object.fromEntries(given), { writeDate: stamp() });
  }
}

/** Declares a table; what it gives finds that table in a space: `contacts(space).get(12)`. */
export const table =
  <T extends Row>(name: string) =>
  (store: Store): Table<T> => {
    if (!store.tables.has(name)) store.tables.set(name, new Table<Row>());
    return store.tables.get(name) as unknown as Table<T>;
  };
