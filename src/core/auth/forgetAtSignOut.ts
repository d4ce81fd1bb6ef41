import { localStore } from "@/core/localStore";
import { onSignOut } from "./auth";

/** What the local store keeps of one person under this key goes when their session ends. */
export const forgetAtSignOut = (storeKeyOf: (principalKey: string) => string): (() => void) =>
  onSignOut("after", ({ principalKey }) =>
    principalKey === null ? undefined : localStore.remove(storeKeyOf(principalKey)),
  );
