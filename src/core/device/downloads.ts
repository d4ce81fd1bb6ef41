import { Directory, DownloadTask, File, Paths } from "expo-file-system";

const FOLDER = "downloads";
/** Where Expo puts what the person chooses or photographs. A write that waits to be sent has a copy of its own. */
const CHOSEN = ["DocumentPicker", "ImagePicker", "ImageManipulator"];

/**
 * Fetches a file into the phone's cache, where it replaces the one of the same name. A refused download throws, with its
 * status in the text: "HTTP 403".
 */
export async function download(url: string, name: string, headers: Record<string, string>): Promise<string> {
  const target = new File(Paths.cache, FOLDER, name);
  // A task waits 60 s for the next byte; `File.downloadFileAsync` only 10, and a space may take longer to make a PDF.
  await new DownloadTask(url, target, { headers }).downloadAsync();
  return target.uri;
}

/** And what was chosen here to be sent. */
export async function clearDownloads(): Promise<void> {
  for (const name of [FOLDER, ...CHOSEN]) {
    const folder = new Directory(Paths.cache, name);
    if (folder.exists) folder.delete();
  }
}
