import { hashKey, type QueryKey } from "@tanstack/react-query";
import { phoneClock, serial } from "@/core/async";
import { onSignOut, sessions } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { isOnline, newId, subscribeConnectivity } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { isDeciding, onDecided } from "@/ui/deciding";
import { createDecisions, type Decision } from "./createDecisions";

const MAX_AGE = 7 * 86_400_000; // of a payment without an answer
const KEPT = "tembra.heldWrites";

const inTurn = serial();
const storeKey = () => `${KEPT}.${sessions.current()?.key ?? ""}`;
const readKept = async () => (await localStore.getJSON<Record<string, Decision>>(storeKey())) ?? {};

const untilOnline = () =>
  new Promise<void>((done) => {
    if (isOnline()) return done();
    const stop = subscribeConnectivity(() => {
      if (!isOnline()) return;
      stop();
      done();
    });
  });

/** The app's own decisions. A subject is named as the query cache names its key. */
export const decisions = createDecisions({
  clock: phoneClock,
  newId,
  isDeciding,
  async read(subject) {
    await untilOnline();
    const startedAt = Date.now();
    const queries = queryClient.getQueryCache().findAll({ queryKey: JSON.parse(subject) });
    const active = queries.filter((query) => query.isActive());
    const asked = active.length ? active : queries.slice(0, 1);
    await queryClient.refetchQueries({ predicate: (query) => asked.includes(query) }, { cancelRefetch: true });
    return asked.every(({ state }) => state.status === "success" && state.dataUpdatedAt >= startedAt);
  },
  kept: {
    get: (subject) => inTurn(async () => (await readKept())[subject]),
    set(subject, payment) {
      const key = storeKey();
      return inTurn(async () => {
        const { [subject]: _former, ...others } = (await localStore.getJSON<Record<string, Decision>>(key)) ?? {};
        const recent = Object.entries(others).filter(([, { sentAt }]) => Date.now() - sentAt < MAX_AGE);
        await localStore.setJSON(key, { ...Object.fromEntries(recent), ...(payment && { [subject]: payment }) });
      });
    },
  },
});

onDecided(decisions.sweep);
onSignOut("after", async () => decisions.forget());
queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== "updated" || event.action.type !== "success" || event.action.manual) return;
  const { queryHash, state } = event.query;
  if (decisions.state.get().bySubject[queryHash]) decisions.wasRead(queryHash, state.data);
});

export const subjectOf = (key: QueryKey): string => hashKey(key);
