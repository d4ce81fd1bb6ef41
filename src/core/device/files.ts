import { Directory, File, Paths } from "expo-file-system";

export type StoredFile = { name: string; size: number; modifiedAt: number };

/** Files of the app. Paths lie below the phone's document directory; a `uri` names any file, the camera's too. */
export const files = {
  uriOf: (path: string): string => new File(Paths.document, path).uri,

  /** A whole file or none: a reader never meets half of it. */
  async write(path: string, text: string): Promise<void> {
    const target = new File(Paths.document, path);
    const draft = new File(Paths.document, path.replace(/\.\w+$/, ".tmp"));
    target.parentDirectory.create({ intermediates: true, idempotent: true });
    draft.write(text);
    draft.moveSync(target, { overwrite: true }); // deletes, then renames: an old text may be lost here, never a new one halved
  },
  async read(path: string): Promise<string | null> {
    const file = new File(Paths.document, path);
    return file.exists ? file.text() : null;
  },
  async list(folder: string): Promise<StoredFile[]> {
    const directory = new Directory(Paths.document, folder);
    if (!directory.exists) return [];
    return directory
      .list()
      .filter((entry) => entry instanceof File)
      .map((file) => ({ name: file.name, size: file.size, modifiedAt: file.modificationTime ?? 0 }));
  },
  /** A file or a whole folder. Nothing there is fine. */
  async remove(path: string): Promise<void> {
    for (const entry of [new File(Paths.document, path), new Directory(Paths.document, path)])
      if (entry.exists) entry.delete();
  },

  async copy(uri: string, path: string): Promise<void> {
    const target = new File(Paths.document, path);
    target.parentDirectory.create({ intermediates: true, idempotent: true });
    await new File(uri).copy(target, { overwrite: true });
  },
  exists: async (uri: string): Promise<boolean> => new File(uri).exists,
  sizeOf: async (uri: string): Promise<number> => new File(uri).size,
  bytes: (uri: string): Promise<Uint8Array<ArrayBuffer>> => new File(uri).bytes(),
};
