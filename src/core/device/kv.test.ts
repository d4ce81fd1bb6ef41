/** The phone's files; a database's file is the list of its rows. What can't be read of it is null. */
const mockFiles = new Map<string, Map<string, string | null> | "no database">();
const MAIN = "SQLite/tembra.db";

jest.mock("./files", () => ({
  files: {
    uriOf: (path: string) => path,
    exists: async (path: string) => mockFiles.has(path),
    copy: async (from: string, to: string) => void mockFiles.set(to, mockFiles.get(from)!),
    remove: async (path: string) => void mockFiles.delete(path),
  },
}));
jest.mock("expo-sqlite", () => ({
  async openDatabaseAsync(name: string) {
    const path = `SQLite/${name}`;
    const rows = mockFiles.get(path) ?? new Map<string, string | null>();
    mockFiles.set(path, rows);
    const whole = () => {
      if (rows === "no database") throw new Error("Error code 26: file is not a database");
      return rows;
    };
    return {
      execAsync: async () => void whole(),
      getAllAsync: async (): Promise<{ key: string }[]> => [...whole().keys()].map((key) => ({ key })),
      async getFirstAsync(_: string, key: string): Promise<{ value: string } | null> {
        const value = whole().get(key);
        if (value === null) throw new Error("Error code 11: database disk image is malformed");
        return value === undefined ? null : { value };
      },
      runAsync: async (_: string, key: string, value: string) => void whole().set(key, value),
      closeAsync: async () => {},
    };
  },
}));

test.each([
  ["one record can't be read", new Map(Object.entries({ sales: null, carts: "2" })), "2"],
  ["nothing can be read", "no database" as const, null],
])("%s any more: the file is set aside, and the store goes on with the rest", async (_, file, left) => {
  jest.spyOn(console, "warn").mockImplementation(() => {});
  mockFiles.clear();
  mockFiles.set(MAIN, file);
  jest.resetModules();
  const { kv } = jest.requireActual<typeof import("./kv")>("./kv");
  expect(await Promise.all([kv.get("sales"), kv.get("carts")])).toEqual([null, left]);
  await kv.set("sales", "3");
  expect(await kv.get("sales")).toBe("3");
  expect(mockFiles.get("SQLite/damaged-tembra.db")).toBe(file);
});
