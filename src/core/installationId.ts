import { randomUUID } from "expo-crypto";
import { localStore } from "./localStore";

const KEY = "tembra.installation";

let known: Promise<string> | undefined;

async function read(): Promise<string> {
  const stored = await localStore.getJSON<unknown>(KEY);
  if (typeof stored === "string" && /^[\w.-]{8,128}$/.test(stored)) return stored;
  const made = randomUUID();
  await localStore.setJSON(KEY, made);
  return made;
}

/** Names this installation of the app, for as long as it stays on the phone. */
export const getInstallationId = (): Promise<string> => (known ??= read());
