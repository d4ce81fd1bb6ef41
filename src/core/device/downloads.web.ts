import { files } from "./files";

export async function download(url: string, name: string, headers: Record<string, string>): Promise<string> {
  const answer = await fetch(url, { headers });
  if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
  const path = `downloads/${name}`;
  const address = URL.createObjectURL(await answer.blob());
  await files.copy(address, path).finally(() => URL.revokeObjectURL(address));
  return files.uriOf(path);
}

export const clearDownloads = (): Promise<void> => files.remove("downloads");
