import { hashKey, type QueryKey } from "@tanstack/react-query";
import { phoneClock, serial } from "@/core/async";
import { onSignOut, sessions } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { steadyNow } from "@/core/steadyNow";
import { isOnline, newId, subscribeConnectivity } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { isDeciding, onDecided } from "@/ui/deciding";
import { createDecisions, type Decision } from "./createDecisions";

const MAX_AGE = 7 * 86_400_000; // of a payment without an answer
const KEPT = "tembra.heldWrites";

const inTurn = serial();
const storeKey = () => `${KEPT}.${sessions.current()?.key ?? ""}`;
const readKept = async () => (await localStore.getJSON<Record<string, Decision>>(storeKey())) ?? {};

/**
 * From one clock to the other. The phone's own may be set right while an answer is awaited, so that another tells how long
 * ago a write was sent. But that one begins anew with the app: a payment is kept with its dates.
 */
const moved = ({ sentAt, heldUntil, ...payment }: Decision, by: number): Decision => ({
  ...payment,
  sentAt: sentAt + by,
  heldUntil: heldUntil && heldUntil + by,
});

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
  clock: { ...phoneClock, now: steadyNow },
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
    get: (subject) =>
      inTurn(async () => {
        const payment = (await readKept())[subject];
        return payment && moved(payment, steadyNow() - Math.max(Date.now(), payment.sentAt));
      }),
    set(subject, payment) {
      const key = storeKey();
      return inTurn(async () => {
        const { [subject]: _former, ...others } = (await localStore.getJSON<Record<string, Decision>>(key)) ?? {};
        const recent = Object.entries(others).filter(([, { sentAt }]) => Date.now() - sentAt < MAX_AGE);
        const dated = payment && { [subject]: moved(payment, Date.now() - steadyNow()) };
        await localStore.setJSON(key, { ...Object.fromEntries(recent), ...dated });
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
