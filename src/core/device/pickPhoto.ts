import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import {
  getCameraPermissionsAsync,
  getMediaLibraryPermissionsAsync,
  type ImagePickerAsset,
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  requestMediaLibraryPermissionsAsync,
} from "expo-image-picker";
import { ApiError, reasonOf } from "@/core/apiError";

type PhotoOptions = {
  source: "camera" | "library";
  maxSize?: number; // pixels of the longer side
  quality?: number; // 0 to 1
};
export type PickedPhoto = { uri: string; name: string; type: "image/jpeg"; width: number; height: number };

const sources = {
  camera: {
    permission: getCameraPermissionsAsync,
    ask: requestCameraPermissionsAsync,
    open: launchCameraAsync,
    denied: "camera_denied",
  },
  library: {
    permission: () => getMediaLibraryPermissionsAsync(),
    ask: () => requestMediaLibraryPermissionsAsync(),
    open: launchImageLibraryAsync,
    denied: "photos_denied",
  },
};
const PICTURE: ImagePickerOptions = { mediaTypes: ["images"], quality: 1, exif: false };

/** One picture, small enough for a weak network. Null: the person changed their mind. */
export async function pickPhoto({ source, maxSize = 1600, quality = 0.7 }: PhotoOptions): Promise<PickedPhoto | null> {
  const { permission, ask, open, denied } = sources[source];
  try {
    // `canAskAgain` is false too for whoever tapped beside the question. After a final no, Android shows none.
    const isAllowed = (await permission()).granted || (await ask()).granted;
    if (!isAllowed) throw new ApiError(0, denied);
    const [picture] = (await open(PICTURE)).assets ?? [];
    return picture ? await asJpeg(picture, maxSize, quality) : null;
  } catch (failure) {
    if (failure instanceof ApiError) throw failure;
    // Up to Android 9 the camera also wants the storage.
    if ((failure as { code?: string }).code === "ERR_USER_REJECTED_PERMISSIONS") throw new ApiError(0, "photos_denied");
    throw new ApiError(0, "photo_failed", reasonOf(failure));
  }
}

async function asJpeg(picture: ImagePickerAsset, maxSize: number, quality: number): Promise<PickedPhoto> {
  const { uri, width, height, fileName } = picture;
  const work = ImageManipulator.manipulate(uri);
  if (Math.max(width, height) > maxSize) work.resize(width >= height ? { width: maxSize } : { height: maxSize });
  const image = await work.renderAsync();
  try {
    const saved = await image.saveAsync({ compress: quality, format: SaveFormat.JPEG });
    const name = fileName?.replace(/\.[^.]*$/, "") || `photo-${Date.now()}`;
    return { uri: saved.uri, name: `${name}.jpg`, type: "image/jpeg", width: saved.width, height: saved.height };
  } finally {
    // Tens of megabytes each, which a cheap phone needs for the next picture.
    image.release();
    work.release();
  }
}
