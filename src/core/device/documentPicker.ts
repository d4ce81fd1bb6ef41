import { getDocumentAsync } from "expo-document-picker";
import { File } from "expo-file-system";

export type PickedDocument = { uri: string; name?: string; type?: string; size: number }; // size in bytes

/** Lets the person choose one file of the type. Null when they don't. */
export async function pickDocument(type: string): Promise<PickedDocument | null> {
  const { assets } = await getDocumentAsync({ type });
  if (!assets?.[0]) return null;
  const { uri, name, mimeType } = assets[0];
  return { uri, name, type: mimeType, size: new File(uri).size }; // what a cloud's files say of their size isn't sure
}
