import type { SessionKind } from "@/core/auth/session";
import { localStore } from "@/core/localStore";
import { observable } from "@/core/observable";
import type { Failure } from "./outbox/records";

/** Tells who made them that the writes that waited when their session ended are still on this phone. */
export type SessionEndNotice = {
  key: string; // the principal key whose session ended
  name: string | null;
  sessionKind?: SessionKind; // absent in notices of older versions
  count: number;
  labels: string[]; // of the first five
  refused?: { label: string; error: Failure }[]; // sales that leave no more; not counted
  at: number;
};

const KEY = "tembra.outboxNotice";
const held = observable<{ notice: SessionEndNotice | null }>({ notice: null });

export const getSessionEndNotice = (): SessionEndNotice | null => held.get().notice;
export const subscribeSessionEnd = held.subscribe;
export const useSessionEndNotice = (): SessionEndNotice | null => held.useValue(({ notice }) => notice);

export async function setSessionEndNotice(notice: SessionEndNotice | null): Promise<void> {
  held.set({ notice });
  await (notice ? localStore.setJSON(KEY, notice) : localStore.remove(KEY));
}

const isNotice = (stored: Partial<SessionEndNotice> | null): stored is SessionEndNotice =>
  typeof stored?.key === "string" && Array.isArray(stored.labels);

async function read(): Promise<void> {
  const stored = await localStore.getJSON<Partial<SessionEndNotice>>(KEY);
  if (isNotice(stored) && !getSessionEndNotice()) held.set({ notice: stored });
}

let loading: Promise<void> | undefined;
/** Once for the run of the app. A newer notice goes before the stored one. */
export const loadSessionEndNotice = (): Promise<void> => (loading ??= read());
