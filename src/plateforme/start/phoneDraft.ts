import { api } from "@/core/api";
import { onSignOut } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { isOnline, newId, subscribeConnectivity } from "@/offline/connectivity";
import { draftKeyOf } from "./draftKey";
import { createDraftSync } from "./draftSync";

/** The drafts of this phone, one for each person. */
export const drafts = createDraftSync({
  api,
  store: localStore,
  newId,
  isOnline,
  onConnectivity: subscribeConnectivity,
});

onSignOut("after", ({ principalKey }) => (principalKey === null ? undefined : drafts.fermer(draftKeyOf(principalKey))));
