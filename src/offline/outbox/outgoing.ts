import { arrived, without } from "./changes";
import type { Keeper, Ports, SignedIn } from "./keeper";
import { newItem, type OutboxItem, type WriteRequest } from "./records";

export type OutgoingWrite = { id: string; request: WriteRequest } & Pick<OutboxItem, "label" | "invalidate">;

/** Shows a write that a screen sends itself: without that, it would be nowhere until its lists are read, and be written again. */
export function createOutgoing(keeper: Keeper, { clock, session }: Pick<Ports, "clock" | "session">) {
  return {
    showOutgoing({ id, request, label, invalidate }: OutgoingWrite, owner: SignedIn): void {
      const mine = keeper.current();
      if (!mine || owner !== session() || mine.key !== owner?.key) return;
      const item = newItem({ ...request, id, label, invalidate, createdAt: clock.now() });
      mine.outgoing = [...without(mine.outgoing, id), item];
      keeper.publish();
    },
    /** Its end. `answer`: the space has it. Without one it waits in the queue now, or its person is told of a failure. */
    endOutgoing(id: string, answer?: { data?: unknown }): void {
      const mine = keeper.current();
      const item = mine?.outgoing.find((each) => each.id === id);
      if (!mine || !item) return;
      mine.outgoing = without(mine.outgoing, id);
      if (answer) void keeper.set(mine, arrived(mine.box, item, answer.data, clock.now()));
      else keeper.publish();
    },
  };
}
