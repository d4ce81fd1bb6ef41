// What the phone keeps when the app ends: its database, its protected texts and its files.
import type { Any, Engine } from "./engine";

export type Disk = { rows: Map<string, string>; secrets: Map<string, string>; files: Map<string, Buffer | "folder"> };

const DOCUMENTS = "file:///data/user/0/cd.tembra.app/files/";
export const CACHE = "file:///data/user/0/cd.tembra.app/cache/";

export const emptyDisk = (): Disk => ({ rows: new Map(), secrets: new Map(), files: new Map() });

/** As the app finds it at its next start. */
export const copyOf = ({ rows, secrets, files }: Disk): Disk => ({
  rows: new Map(rows),
  secrets: new Map(secrets),
  files: new Map(files),
});

export const secureStore = ({ later }: Engine, { secrets }: Disk) => ({
  getValueWithKeyAsync: (key: string) => later(() => secrets.get(key) ?? null),
  setValueWithKeyAsync: (text: string, key: string) => later(() => void secrets.set(key, text)),
  deleteValueWithKeyAsync: (key: string) => later(() => void secrets.delete(key)),
});

/** The app has one table, of keys and texts. Any other statement fails. */
export function database({ later }: Engine, { rows }: Disk) {
  const answers: [RegExp, (key: string, value: string) => string[][]][] = [
    [/^SELECT value FROM kv WHERE key = \?$/, (key) => (rows.has(key) ? [[rows.get(key)!]] : [])],
    [/^SELECT key FROM kv WHERE substr/, (prefix) => keysOf(prefix).map((key) => [key])],
    [/^INSERT INTO kv VALUES \(\?, \?\) ON CONFLICT/, (key, value) => (rows.set(key, value), [])],
    [/^DELETE FROM kv WHERE key = \?$/, (key) => (rows.delete(key), [])],
    [/^DELETE FROM kv WHERE substr/, (prefix) => (keysOf(prefix).forEach((key) => void rows.delete(key)), [])],
  ];
  const keysOf = (prefix: string) => [...rows.keys()].filter((key) => key.startsWith(prefix));

  class NativeStatement {
    sql = "";
    found: string[][] = [];
    runAsync = (_database: object, given: Any) =>
      later(() => {
        const [, answer] = answers.find(([pattern]) => pattern.test(this.sql)) ?? [];
        if (!answer) throw new Error(`The played database doesn't know: ${this.sql}`);
        this.found = answer(given[0], given[1]);
        return { lastInsertRowId: 0, changes: 0, firstRowValues: this.found.shift() ?? [] };
      });
    stepAsync = () => later(() => this.found.shift() ?? null);
    getAllAsync = () => later(() => this.found.splice(0));
    getColumnNamesAsync = () => later(() => [this.sql.split(" ")[1]!]);
    finalizeAsync = () => later(() => undefined);
  }
  class NativeDatabase {
    initAsync = () => later(() => undefined);
    execAsync = () => later(() => undefined);
    prepareAsync = (statement: NativeStatement, sql: string) =>
      later(() => {
        statement.sql = sql;
      });
  }
  return { defaultDatabaseDirectory: "/db", NativeStatement, NativeDatabase };
}

const folderOf = (path: string) => path.replace(/\/[^/]*$/, "");

export function fileSystem(engine: Engine, disk: Disk, SharedObject: Any) {
  const { later, bytes, global } = engine;
  const { files } = disk;
  const contentOf = (path: string): Buffer => {
    const content = files.get(path);
    if (!(content instanceof Buffer)) throw new global.Error(`ENOENT: ${path}`);
    return content;
  };

  class Entry extends SharedObject {
    constructor(uri: string) {
      super();
      this.path = uri.replace(/\/$/, "");
    }
    /** Android takes the address apart with `java.net.URI`, which throws for these signs. */
    get address(): string {
      const wrong = /[[\]^|{}`"<>\\\s]|%(?![\dA-Fa-f]{2})/.exec(this.path);
      if (wrong) throw new global.Error(`Illegal character in path at index ${wrong.index}: ${this.path}`);
      return this.path;
    }
    validatePath() {}
  }
  class FileSystemFile extends Entry {
    get uri() {
      return this.address;
    }
    get exists() {
      return files.get(this.address) instanceof Buffer;
    }
    get size() {
      return contentOf(this.address).length;
    }
    get modificationTime() {
      return Date.now();
    }
    write(text: string) {
      if (!files.has(folderOf(this.address))) throw new global.Error(`ENOENT: ${this.path}`);
      files.set(this.path, Buffer.from(text));
    }
    text() {
      return later(() => contentOf(this.address).toString());
    }
    bytes() {
      return later(() => bytes(contentOf(this.address)));
    }
    delete() {
      files.delete(this.address);
    }
    copy(to: FileSystemFile) {
      return later(() => void files.set(to.address, contentOf(this.address)));
    }
    moveSync(to: FileSystemFile) {
      files.set(to.address, contentOf(this.address));
      this.delete();
      this.path = to.path;
    }
  }
  class FileSystemDirectory extends Entry {
    get uri() {
      return `${this.address}/`;
    }
    get exists() {
      return files.get(this.address) === "folder";
    }
    create() {
      for (let path = this.address; path.length > "file:///".length; path = folderOf(path)) files.set(path, "folder");
    }
    delete() {
      for (const path of files.keys()) if (`${path}/`.startsWith(this.uri)) files.delete(path);
    }
    listAsRecords() {
      return [...files]
        .filter(([path]) => folderOf(path) === this.address)
        .map(([uri, content]) => ({ uri, isDirectory: content === "folder" }));
    }
  }
  return { FileSystemFile, FileSystemDirectory, documentDirectory: DOCUMENTS, cacheDirectory: CACHE };
}
