import { launchImageLibraryAsync } from "expo-image-picker";
import { files } from "./files";

export type Screenshot = { uri: string; type: string; name?: string; size: number };

const QUALITY = 0.8;

/** Pictures out of the phone's library, at most so many. None: the person changed their mind. */
export async function pickScreenshots(limit: number): Promise<Screenshot[]> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: true,
    selectionLimit: limit,
    quality: QUALITY,
  });
  const picked = (assets ?? []).slice(0, limit).map(async ({ uri, mimeType, fileName }) => ({
    uri,
    type: mimeType ?? "image/jpeg",
    name: fileName ?? undefined,
    size: await files.sizeOf(uri), // the picker tells the original's
  }));
  return Promise.all(picked);
}
