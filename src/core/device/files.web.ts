import type { StoredFile } from "./files";

// The browser's private file system of this origin. "opfs:/…" names its files; pickers give "blob:" addresses.
const SCHEME = "opfs:/";

async function folderOf(path: string, create: boolean): Promise<{ folder: FileSystemDirectoryHandle; name: string }> {
  const steps = path.split("/").filter(Boolean);
  const name = steps.pop() ?? "";
  let folder = await navigator.storage.getDirectory();
  for (const step of steps) folder = await folder.getDirectoryHandle(step, { create });
  return { folder, name };
}

/** Nothing where there is no such file; every other failure goes on. */
const orNone = <T>(found: Promise<T>) =>
  found.catch((failure: unknown) => {
    if (failure instanceof DOMException && failure.name === "NotFoundError") return null;
    throw failure;
  });

const fileAt = (path: string) =>
  orNone(folderOf(path, false).then(async ({ folder, name }) => (await folder.getFileHandle(name)).getFile()));

async function blobOf(uri: string): Promise<Blob> {
  const blob = uri.startsWith(SCHEME) ? await fileAt(uri.slice(SCHEME.length)) : await (await fetch(uri)).blob();
  if (!blob) throw new Error(`No file at ${uri}`);
  return blob;
}

async function write(path: string, data: string | Blob): Promise<void> {
  const { folder, name } = await folderOf(path, true);
  const writer = await (await folder.getFileHandle(name, { create: true })).createWritable();
  await writer.write(data);
  await writer.close(); // replaces the file, whole
}

export const files = {
  uriOf: (path: string) => SCHEME + path,
  write,
  read: async (path: string) => (await fileAt(path))?.text() ?? null,
  async list(path: string): Promise<StoredFile[]> {
    const folder = await orNone(folderOf(`${path}/.`, false).then((found) => found.folder));
    // the DOM types lack the iterator
    const entries = folder ? (folder as unknown as { values(): AsyncIterable<FileSystemHandle> }).values() : [];
    const handles: FileSystemFileHandle[] = [];
    for await (const entry of entries) if (entry.kind === "file") handles.push(entry as FileSystemFileHandle);
    const found = await Promise.all(handles.map((handle) => handle.getFile()));
    return found.map(({ name, size, lastModified }) => ({ name, size, modifiedAt: lastModified }));
  },
  remove: (path: string) =>
    orNone(folderOf(path, false).then(({ folder, name }) => folder.removeEntry(name, { recursive: true }))).then(
      () => {},
    ),
  copy: async (uri: string, path: string) => write(path, await blobOf(uri)),
  exists: (uri: string) =>
    blobOf(uri).then(
      () => true,
      () => false,
    ),
  sizeOf: async (uri: string) => (await blobOf(uri)).size,
  bytes: async (uri: string) => new Uint8Array(await (await blobOf(uri)).arrayBuffer()),
};
