import type { FilePart } from "./filePart";
import { files } from "./files";

/** A browser wants the file itself, so it is read here. */
export const filePart = async ({ uri, name, type }: FilePart): Promise<Blob> =>
  new File([await files.bytes(uri)], name, { type: type || "application/octet-stream" });

export const partName = (field: string): string => field;
