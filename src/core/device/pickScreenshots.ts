import { launchImageLibraryAsync } from "expo-image-picker";

export type Screenshot = { uri: string; type: string; name?: string; size?: number };

const QUALITY = 0.8;

/** Pictures out of the phone's library, at most so many. None: the person changed their mind. */
export async function pickScreenshots(limit: number): Promise<Screenshot[]> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: true,
    selectionLimit: limit,
    quality: QUALITY,
  });
  return (assets ?? []).slice(0, limit).map(({ uri, mimeType, fileName, fileSize }) => ({
    uri,
    type: mimeType ?? "image/jpeg",
    name: fileName ?? undefined,
    size: fileSize,
  }));
}
