import { getDocumentAsync } from "expo-document-picker";
import type { PickedDocument } from "./documentPicker";

export async function pickDocument(type: string): Promise<PickedDocument | null> {
  const { assets } = await getDocumentAsync({ type, base64: false });
  if (!assets?.[0]) return null;
  const { uri, name, mimeType, size = 0 } = assets[0];
  return { uri, name, type: mimeType, size };
}
