import { files } from "./files";

export type FilePart = { uri: string; name: string; type: string };

/** One part of a multipart body. The phone reads the file when the body is sent. */
export const filePart = async ({ uri, type }: FilePart): Promise<Blob> =>
  ({ type: type || "application/octet-stream", bytes: () => files.bytes(uri) }) as unknown as Blob;

/**
 * What the part is called in the body. Expo percent-encodes the name that a file has, and so it would be listed; a field's
 * it writes as it stands. So the file's name comes with the field's, as a browser writes it.
 */
export const partName = (field: string, { name }: FilePart): string =>
  `${field}"; filename="${name.replace(/["\r\n]/g, encodeURIComponent)}`;
