import { deleteItemAsync, getItemAsync, setItemAsync } from "expo-secure-store";

/** Short texts that must stay protected. A failure of the phone's store passes to the caller. */
export const secureStorage = {
  get: (key: string): Promise<string | null> => getItemAsync(key),
  set: (key: string, text: string): Promise<void> => setItemAsync(key, text),
  remove: (key: string): Promise<void> => deleteItemAsync(key),
};
