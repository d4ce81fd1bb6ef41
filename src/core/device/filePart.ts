import { sentName } from "./fileName";
import { files } from "./files";

export type FilePart = { uri: string; name: string; type: string };

/** One part of a multipart body. The phone reads the file when the body is sent. */
export const filePart = async ({ uri, name, type }: FilePart): Promise<Blob> =>
  ({
    name: sentName(name),
    type: type || "application/octet-stream",
    bytes: () => files.bytes(uri),
  }) as unknown as Blob;
