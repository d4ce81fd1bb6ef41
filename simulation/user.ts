import { ApiError } from "@/core/apiError";
import { fate } from "@/offline/outbox/fate";
import { moneyOnItsWay } from "@/offline/outbox/records";
import type { App, World } from "./app";
import { SPACES } from "./faults";
import type { Body, Person, ServerSession } from "./space";
import { createTill, reasonOf, SHOP } from "./till";

/** What people do with the app. */
export function createUser(app: App, { random, phone, onPhone, space, judge, newId }: World, seenInSpace: Set<number>) {
  const { outbox, sessions, store, clock, writes, newKeys, travel } = app;
  const { chance, pick } = random;
  const { intend, intentOf, hears } = judge;
  let left: ReturnType<typeof sessions.current> = null; // its screen waits for the sign-out
  const me = () => app.person()!.name;
  /** An account holder has several spaces. */
  const aSpace = () => (app.person()!.kind === "account" ? pick(SPACES) : SHOP);
  function requestOf(n: number, what: string, bad = false) {
    const { by, space } = judge.intents[n - 1]!;
    const body: Body = { n, by, space, bad };
    return { method: "POST", path: `/erp/${space}/${what}`, body };
  }
  const mayWrite = () => sessions.current() !== left && !!app.person();
  const isReady = () => app.isReady() && mayWrite();

  const till = createTill({
    outbox,
    store,
    clock,
    writes,
    newKeys,
    newId,
    isOnline: app.isOnline,
    isReady,
    chance,
    isInSpace(n, now) {
      if (now && judge.isApplied(judge.intents[n - 1]!)) seenInSpace.add(n);
      return seenInSpace.has(n);
    },
    newSale: () => intend("sale", me(), SHOP).n,
    request: (n) => requestOf(n, "sale"),
    hear: hears,
  });
  let leaving: ServerSession[] = [];
  sessions.onSignOut("after", async (notice) => {
    if (notice.reason === "user") judge.mustStayOut(leaving);
    await till.signedOut(notice);
  });

  return {
    till,
    mayWrite,
    isReady,
    async note(): Promise<void> {
      const { n } = intend("ordinary", me(), aSpace());
      const uri = `camera/${n}`;
      const hasPhoto = chance(0.2);
      if (hasPhoto) phone.files.set(uri, `photo ${n}`);
      const files = hasPhoto ? [{ uri, name: "a/b.jpg", type: "" }] : undefined;
      const request = { ...requestOf(n, "note", chance(0.05)), files };
      const session = sessions.current();
      const hear = (what: string, id?: string) => sessions.current() === session && hears(n, what, id); // else its screen has gone
      const about = { label: `#${n}` };
      const noted = chance(0.2) ? await writes.noteWrite(request, about) : undefined;
      if (noted) await new Promise<void>((resolve) => clock.after(random.random() * 75_000, resolve)); // another write is first
      if (sessions.current() !== session) return;
      const keys = newKeys(noted?.id);
      const tap = () => writes.offlineWrite(request, { ...about, keys, noted });
      const first = tap();
      if (!hasPhoto && chance(0.1)) void tap().catch(() => undefined); // a double tap hears only of the first
      await first.then(
        ({ status, id }) => hear(status, id),
        (failure) => hear(reasonOf(failure)),
      );
    },
    /** What needs the network now: pressed again while the app can't tell what became of it. */
    async confirm(): Promise<void> {
      const { n, by } = intend("ordinary", me(), aSpace());
      const keys = newKeys();
      const request = requestOf(n, "confirm");
      for (let press = 0; press < 3 && isReady() && me() === by; press++) {
        const heard = await writes.onlineWrite(request, keys).then(({ status }) => status, reasonOf);
        hears(n, heard);
        if (!/network|error/.test(heard)) return;
      }
    },
    /** Online, or kept where that can't be. A payment without an answer is only made again as it was, never kept too. */
    async pay(): Promise<void> {
      const { n, by } = intend("payment", me(), aSpace());
      const id = newId();
      const request = requestOf(n, "payment", chance(0.03));
      const keys = newKeys(id);
      let isHeld = false;
      for (let press = 0; press < 3 && isReady() && me() === by && (isHeld || app.isOnline()); press++) {
        const heard = await writes.onlineWrite(request, keys).then(
          ({ status }) => status,
          (failure) => {
            const reason = reasonOf(failure);
            if (reason !== "failed offline") isHeld = fate(failure) !== "refused"; // what never left changes nothing
            return reason;
          },
        );
        hears(n, heard);
        if (!heard.startsWith("failed")) return;
      }
      if (isHeld || !mayWrite() || me() !== by) return;
      const tap = () => outbox.enqueue({ id, request, label: `#${n}`, kind: "invoice_payment" });
      await Promise.all(chance(0.1) ? [tap(), tap()] : [tap()]).then(
        () => hears(n, "queued", id),
        (failure) => hears(n, reasonOf(failure)),
      );
    },
    review(): void {
      const { pending, failed } = outbox.snapshot.get();
      const item = pick([...pending, ...failed]);
      if (!item) return;
      const act = pick(["retry", "dismiss", "cancel"] as const);
      if (act === "retry") {
        intentOf(item.body).place = 0;
        outbox.retryFailed(item.id);
      } else if (act === "dismiss" ? outbox.dismissFailed(item.id) : outbox.cancelPending(item.id))
        judge.cancelled(intentOf(item.body), act);
    },
    clearFailed(): void {
      for (const { body, kind } of outbox.snapshot.get().failed) if (!kind) judge.cancelled(intentOf(body), "cleared");
      outbox.clearFailed();
    },
    async signIn(person: Person): Promise<void> {
      const tokens = await travel(75_000, () => space.signIn(person)).catch((failure) => {
        if (!(failure instanceof ApiError)) throw failure;
      });
      if (tokens) await app.signIn(person, app.byPhone(tokens));
    },
    /** From the settings the app refuses while money is on its way; from elsewhere it only warns. */
    async signOut(fromSettings: boolean): Promise<void> {
      const session = sessions.current();
      if (!session || (fromSettings && (!isReady() || moneyOnItsWay(outbox.snapshot.get())))) return;
      const isOwed = outbox.snapshot.get().inflight.some(({ id, outcome }) => !outcome && judge.owed.has(id));
      if (fromSettings && isOwed) judge.accuse("a sign-out allowed with a sale on its way");
      judge.excuse(session.key.split("/")[0]!, "signed out after a warning");
      leaving = onPhone.sessions();
      left = session;
      await sessions.signOut();
    },
    readNotice: outbox.acknowledgeSessionEnd,
  };
}
export type User = ReturnType<typeof createUser>;
