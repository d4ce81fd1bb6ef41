import { useState } from "react";
import {
  cancelPending,
  clearFailed,
  dismissFailed,
  flushOutbox,
  IntentKeys,
  retryFailed,
  snapshot,
  wasCancelled,
} from "./phoneOutbox";
import { canCancel, canRetry, moneyOnItsWay, moneyOnPhone } from "./records";

const actions = {
  flush: flushOutbox,
  retry: retryFailed,
  canRetry,
  canCancel,
  discard: dismissFailed,
  dismiss: dismissFailed,
  cancel: cancelPending,
  wasCancelled,
  clearFailed,
};

/** The writes that wait or were refused, and what a person can do with them. */
export function useOutbox() {
  const { pending: items, ...others } = snapshot.useValue((whole) => whole);
  return { ...others, items, pending: items.length, ...actions };
}

/** How many sales and payments stay on this phone at a sign-out. */
export const useLockedCount = (): number => snapshot.useValue(moneyOnPhone);

/** How many of them still leave by themselves: until then, no sign-out from the settings. */
export const useMoneyOnItsWay = (): number => snapshot.useValue(moneyOnItsWay);

/** One for the component's whole life. */
export function useIntentKeys(): IntentKeys {
  const [keys] = useState(() => new IntentKeys());
  return keys;
}
