import { onSignOut } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";

/** Where the phone keeps a person's unfinished request for a space. */
export const draftKeyOf = (principalKey: string): string => `tembra.plateforme.draft.${principalKey}`;

/** Also in a run without the form. A session that the platform ended may leave changes that it never got: they stay. */
onSignOut("after", async ({ principalKey, reason }) => {
  if (principalKey === null) return;
  const key = draftKeyOf(principalKey);
  const kept = reason === "server" ? await localStore.getJSON<{ sync?: { aPousser?: boolean } }>(key) : null;
  if (kept?.sync?.aPousser !== true) await localStore.remove(key);
});
