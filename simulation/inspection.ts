import type { Box, JournalEntry, OutboxItem } from "@/offline/outbox/records";
import type { Phone } from "./phone";
import type { ServerSession, Space } from "./space";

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
        const { pending, failed } = JSON.parse(text) as Box;
        return [...pending, ...failed];
      }),
    entries: (): JournalEntry[] => journals().flatMap((text) => JSON.parse(text) as JournalEntry[]),
    holdsKey: (id: string): boolean => holds(`"id":"${id}"`),
    holdsIntent: (n: number): boolean => holds(`{"n":${n},`),
    isInCart: (n: number): boolean => textsOf("tembra.carts.").some((text) => text.includes(`"productId":${n},`)),
    sessions: (): ServerSession[] =>
      space.sessions.filter(({ refresh }) =>
        [...phone.vault.values()].some((text) => refresh.includes(JSON.parse(text).refreshToken)),
      ),
  };
}
export type Inspection = ReturnType<typeof createInspection>;
