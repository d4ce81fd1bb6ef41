import { localStore } from "@/core/localStore";

const KEY = "tembra.followed";
const KEPT = 50;

let followed: Promise<string[]> | undefined;

/**
 * Whether a notification's tap or a sign-in's answer is new. Once Android has ended the app in the background, it hands
 * over what first opened it again, at each return.
 */
export async function isFirstTime(id: string): Promise<boolean> {
  followed ??= localStore.getJSON<string[]>(KEY).then((kept) => kept ?? []);
  const ids = await followed;
  if (ids.includes(id)) return false;
  ids.push(id);
  await localStore.setJSON(KEY, ids.slice(-KEPT));
  return true;
}
