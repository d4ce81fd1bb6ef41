// What screens and domains use of the outbox. Its own modules, and tests without a phone, import each other's files.

export { UNKNOWN_HOLD_MS } from "./intentKeys";
export {
  beginDirect,
  claimDirectOutcome,
  directOf,
  endDirect,
  enqueue,
  flushDirect,
  IntentKeys,
  leaveDirect,
  lockedItems,
  offlineWrite,
  onConfirmed,
  onlineWrite,
  outboxKey,
  wasSentLocked,
} from "./phoneOutbox";
export type { JournalEntry, MoneyKind, OutboxItem, WriteRequest } from "./records";
export { canCancel, canRetry, isDeadEnd, isLocked } from "./records";
export { useOfflineMutation } from "./useOfflineMutation";
export { useIntentKeys, useLockedCount, useMoneyOnItsWay, useOutbox } from "./useOutbox";
export type { WriteResult } from "./writes";
