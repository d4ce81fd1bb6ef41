import type { Row, Table } from "./store";

// Rows have numbers, the platform's own things long ids: the number is their end.

const PREFIXES = {
  space: "5face000",
  incident: "1c1de000",
  entry: "1c1de001",
  appRequest: "a5000000",
  request: "d5000000",
  event: "e4e47000",
  run: "4a400000",
};

export const uuidOf = (kind: keyof typeof PREFIXES, id: number): string =>
  `${PREFIXES[kind]}-0000-4000-8000-${String(id).padStart(12, "0")}`;
export const rowOf = <T extends Row>(table: Table<T>, uuid = ""): T | undefined => table.find(Number(uuid.slice(-12)));
