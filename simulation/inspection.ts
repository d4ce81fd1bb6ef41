import type { Box, JournalEntry, OutboxItem } from "@/offline/outbox/records";
import { journalKey, queueKey } from "@/offline/outbox/storage";
import type { Phone } from "./phone";
import type { ServerSession, Space } from "./space";

/** Null: the text is damaged. */
function parsed<T>(text: string): T | null {
  try {
    return JSON.parse(text) as T;
  } catch {
    return null;
  }
}

/** What the phone holds at this moment, whoever is signed in. */
export function createInspection(phone: Phone, space: Space) {
  const textsOf = (prefix: string) =>
    [...phone.records].filter(([key]) => key.startsWith(prefix)).map(([, text]) => text);
  const queues = () => textsOf("tembra.outbox.");
  const journals = () => textsOf("tembra.outboxDirect.");
  const holds = (text: string) => [...queues(), ...journals()].some((each) => each.includes(text));

  return {
    items: (): OutboxItem[] =>
      queues().flatMap((text) => {
        const box = parsed<Box>(text);
        return box ? [...box.pending, ...box.failed] : [];
      }),
    entries: (): JournalEntry[] => journals().flatMap((text) => parsed<JournalEntry[]>(text) ?? []),
    holdsKey: (id: string): boolean => holds(`"id":"${id}"`),
    holdsIntent: (n: number): boolean => holds(`{"n":${n},`),
    /** What the outbox of one principal key holds. */
    holdsFor: (key: string, n: number): boolean =>
      [queueKey(key), journalKey(key)].some((each) => phone.records.get(each)?.includes(`{"n":${n},`)),
    isInCart: (n: number): boolean => textsOf("tembra.carts.").some((text) => text.includes(`"productId":${n},`)),
    sessions: (): ServerSession[] =>
      space.sessions.filter(({ refresh }) =>
        [...phone.vault.values()].some((text) => refresh.includes(JSON.parse(text).refreshToken)),
      ),
  };
}
export type Inspection = ReturnType<typeof createInspection>;
