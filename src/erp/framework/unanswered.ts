import type { QueryKey } from "@tanstack/react-query";
import { WRITE_TIMEOUT_MS } from "@/core/api";
import { isOnline, subscribeConnectivity } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { release } from "./heldWrites";
import type { createTurns } from "./turns";

type State = ReturnType<typeof createTurns>["state"];

const untilOnline = () =>
  new Promise<void>((done) => {
    if (isOnline()) return done();
    const stop = subscribeConnectivity(() => {
      if (!isOnline()) return;
      stop();
      done();
    });
  });

/** By then the server is done with a write that was never answered: what it shows now holds, with or without the write. */
export function releaseWhenSettled(state: State, key: QueryKey, sentAt: number): void {
  const isHeld = () => state.get().unanswered?.sentAt === sentAt;
  const look = async () => {
    await untilOnline();
    if (!isHeld()) return;
    await queryClient.refetchQueries({ queryKey: key, exact: true }, { cancelRefetch: true });
    const query = queryClient.getQueryState(key);
    if (!isHeld()) return;
    if (query && query.status !== "success") return void setTimeout(look, WRITE_TIMEOUT_MS);
    state.set({ unanswered: undefined });
    void release(JSON.stringify(key));
  };
  setTimeout(look, Math.max(0, sentAt + WRITE_TIMEOUT_MS + 1000 - Date.now()));
}
