import { hashKey, type QueryKey } from "@tanstack/react-query";
import { isTillCatalog } from "@/contract/cacheKeys";
import { api, formDataOf } from "@/core/api";
import { phoneClock } from "@/core/async";
import { onSignOut, sessions } from "@/core/auth/auth";
import { loadPrincipal } from "@/core/auth/principal";
import { files } from "@/core/device/files";
import { localStore } from "@/core/localStore";
import { clockNow } from "@/core/serverClock";
import { isOnline, newId } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { getSessionEndNotice, loadSessionEndNotice, setSessionEndNotice } from "@/offline/sessionEndNotice";
import { IntentKeyHolder } from "./intentKeys";
import { createOutbox } from "./outbox";
import { type Box, lockedIn } from "./records";
import { createSend } from "./send";
import { createWrites } from "./writes";

/** One idempotency key for each intent of a screen. */
export class IntentKeys extends IntentKeyHolder {
  /** `key`: given where the intent has one of its own, which outlives the app. */
  constructor(key?: string) {
    super(() => key ?? newId());
  }
}

const session = sessions.current;

export const sendRequest = createSend({ api, session, clockNow, exists: files.exists, formDataOf });

/** The app's one outbox. */
const outbox = createOutbox({
  store: localStore,
  clock: phoneClock,
  clockNow,
  random: Math.random,
  newId,
  isOnline,
  session,
  sendRequest,
  files,
  invalidate: (keys) => {
    // A day's sales would have the till read again as many times: after the last is enough.
    const sales = getOutbox().pending.filter(({ kind }) => kind === "caisse_sale");
    const isNext = (key: QueryKey) =>
      sales.some(({ invalidate }) => invalidate.some((own) => hashKey(own) === hashKey(key)));
    for (const queryKey of keys)
      void queryClient.invalidateQueries({
        queryKey,
        refetchType: isNext(queryKey) ? "none" : "active",
        predicate: (query) => !isTillCatalog(query.queryKey) || isTillCatalog(queryKey), // no sale changes it; what does, names it
      });
  },
  notices: { load: loadSessionEndNotice, get: getSessionEndNotice, set: setSessionEndNotice },
  loadPrincipal,
});

export const { snapshot } = outbox;
export const { get: getOutbox, subscribe: subscribeOutbox } = snapshot;
export const {
  outboxKey,
  wasSentLocked,
  directOf,
  attachOutbox,
  detachOutbox,
  reloadOutbox,
  followSession,
  acknowledgeSessionEnd,
  pruneKeptOutboxes,
  moneyOfOthers,
  enqueue,
  flushOutbox,
  flushDirect,
  resumeOutbox,
  onConfirmed,
  retryFailed,
  dismissFailed,
  clearFailed,
  cancelPending,
  whenOver,
  wasCancelled,
  countDirect,
  beginDirect,
  leaveDirect,
  endDirect,
  claimDirectOutcome,
} = outbox;

export const lockedItems = (outbox: Pick<Box, "pending" | "failed"> = getOutbox()) => lockedIn(outbox);

export const { noteWrite, offlineWrite, onlineWrite } = createWrites({
  outbox,
  sendRequest,
  session,
  isOnline,
  newKeys: () => new IntentKeys(),
});

onSignOut("after", outbox.endSession);
