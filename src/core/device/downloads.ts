import { Directory, DownloadTask, File, Paths } from "expo-file-system";

const folder = () => new Directory(Paths.cache, "downloads");

/**
 * Fetches a file into the phone's cache, where it replaces the one of the same name. A refused download throws, with its
 * status in the text: "HTTP 403".
 */
export async function download(url: string, name: string, headers: Record<string, string>): Promise<string> {
  const target = new File(folder(), name);
  // A task waits 60 s for the next byte; `File.downloadFileAsync` only 10, and a space may take longer to make a PDF.
  await new DownloadTask(url, target, { headers }).downloadAsync();
  return target.uri;
}

export async function clearDownloads(): Promise<void> {
  if (folder().exists) folder().delete();
}
