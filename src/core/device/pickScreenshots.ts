import { launchImageLibraryAsync } from "expo-image-picker";
import { files } from "./files";

export type Screenshot = { uri: string; type: string; name?: string; size: number };

const QUALITY = 0.8;
const JPEG = "image/jpeg";

/**
 * Pictures out of the phone's library, at most so many. None: the person changed their mind. Of each the picker writes a
 * smaller file, but tells the original's size, type and name.
 */
export async function pickScreenshots(limit: number): Promise<Screenshot[]> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: true,
    selectionLimit: limit,
    quality: QUALITY,
  });
  const picked = (assets ?? []).slice(0, limit).map(async ({ uri, mimeType, fileName }) => {
    const type = mimeType ?? JPEG;
    const isConverted = type !== JPEG && uri.endsWith(".jpeg"); // such as a HEIC photo
    return {
      uri,
      type: isConverted ? JPEG : type,
      name: isConverted ? undefined : (fileName ?? undefined),
      size: await files.sizeOf(uri),
    };
  });
  return Promise.all(picked);
}
