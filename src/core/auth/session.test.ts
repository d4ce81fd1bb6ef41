import { phoneClock } from "@/core/async";
import { createSessions, type KindOfSession, type SignOutNotice, type Tokens } from "./session";

const HOUR = 3_600_000;
const tokens = (accessToken: string, lifetime = HOUR): Tokens => ({
  accessToken,
  refreshToken: `refresh ${accessToken}`,
  expiresAt: Date.now() + lifetime,
});

/** A promise that the test settles. */
function answer<T>() {
  let give!: (value: T) => void;
  let fail!: (failure: unknown) => void;
  const promise = new Promise<T>((resolve, reject) => {
    give = resolve;
    fail = reject;
  });
  return { promise, give, fail };
}

/** The phone with its store. A token "ana 2" is the second one of Ana. */
function aPhone(stored: Record<string, string> = {}) {
  const vault = new Map(Object.entries(stored));
  const renew = jest.fn<Promise<Tokens | null>, [Tokens]>();
  const kind = (name: KindOfSession["kind"], storeKey: KindOfSession["storeKey"]): KindOfSession => ({
    kind: name,
    storeKey,
    fallbackKey: () => name,
    renew,
    revoke: jest.fn(async () => {}),
  });
  const employee = kind("space_user", "tembra.spaceSession");
  const account = kind("account", "tembra.session");
  const clearPrincipal = jest.fn(async () => {});
  const sessions = createSessions({
    kinds: [account, employee],
    vault: {
      get: async (key) => vault.get(key) ?? null,
      set: async (key, text) => void vault.set(key, text),
      remove: async (key) => void vault.delete(key),
    },
    clock: phoneClock,
    subject: (token) => token.split(" ")[0],
    changed: () => {},
    clearPrincipal,
  });
  return { sessions, vault, renew, employee, account, clearPrincipal };
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 0));

test("nobody's request gets the next person's token", async () => {
  const { sessions, renew, employee } = aPhone();
  const renewal = answer<Tokens | null>();
  renew.mockReturnValue(renewal.promise);
  await sessions.start(employee, tokens("ana 1", 0));
  const waiting = sessions.token(); // Ana's sale waits for the renewal
  await sessions.start(employee, tokens("bob 1"));
  renewal.give(tokens("ana 2"));
  expect(await waiting).toBeNull();
  expect(await sessions.token({ force: true, rejected: "ana 1" })).toBeNull(); // it came back refused
  expect(await sessions.token()).toBe("bob 1");
});

test.each([
  ["renewed", tokens("ana 2")],
  ["refused", null],
])("a renewal that ends after the sign-out and is %s leaves the store to the next person", async (_, outcome) => {
  const { sessions, vault, renew, employee } = aPhone();
  const renewal = answer<Tokens | null>();
  renew.mockReturnValue(renewal.promise);
  await sessions.start(employee, tokens("ana 1"));
  const waiting = sessions.token({ force: true, rejected: "ana 1" });
  sessions.unauthorised("session_revoked", "ana 1");
  await settled();
  expect(vault.size).toBe(0);
  await sessions.start(employee, tokens("bob 1"));
  renewal.give(outcome);
  await waiting;
  expect(JSON.parse(vault.get("tembra.spaceSession")!).accessToken).toBe("bob 1");
  expect(sessions.current()?.key).toBe("bob");
});

test.each([
  ["a request without a token", null, true],
  ["a token that was replaced", "ana 1", true],
  ["the current token", "ana 2", false],
])("a refusal of %s", async (_, refused, staysIn) => {
  const { sessions, renew, employee } = aPhone();
  renew.mockResolvedValue(tokens("ana 2"));
  await sessions.start(employee, tokens("ana 1"));
  await sessions.token({ force: true, rejected: "ana 1" });
  sessions.unauthorised("token_expired", refused);
  expect(sessions.current() !== null).toBe(staysIn);
});

test("at a sign-out the stored session goes before the hooks run, whichever kind it is", async () => {
  const { sessions, vault, employee, account } = aPhone({ "tembra.session": JSON.stringify(tokens("old 1")) });
  await sessions.start(employee, tokens("ana 1"));
  vault.set(account.storeKey, JSON.stringify(tokens("old 1"))); // a removal that the phone refused earlier
  const storedAtHook = answer<number>();
  sessions.onSignOut("after", () => storedAtHook.give(vault.size));
  await sessions.signOut();
  expect(await storedAtHook.promise).toBe(0);
});

test("who signs in another way than the person before leaves none of their tokens stored", async () => {
  const { sessions, vault, employee, account } = aPhone();
  await sessions.start(employee, tokens("ana 1"));
  await sessions.start(account, tokens("bob 1"));
  expect([...vault.keys()]).toEqual([account.storeKey]);
});

test("a start that reads the phone late brings nobody back after a sign-out", async () => {
  const { sessions, vault, employee } = aPhone();
  const read = answer<string>();
  vault.get = () => read.promise as never;
  const starting = sessions.restore();
  await sessions.start(employee, tokens("bob 1"));
  await sessions.signOut();
  read.give(JSON.stringify(tokens("ana 1")));
  expect(await starting).toBeNull();
});

test("whoever signs in while the hooks still run keeps session and principal", async () => {
  const { sessions, vault, clearPrincipal, employee } = aPhone();
  const hook = answer<void>();
  sessions.onSignOut("after", () => hook.promise);
  await sessions.start(employee, tokens("ana 1"));
  const leaving = sessions.signOut();
  await settled();
  await sessions.start(employee, tokens("ana 2")); // the same person again
  hook.give();
  await leaving;
  expect(JSON.parse(vault.get("tembra.spaceSession")!).accessToken).toBe("ana 2");
  expect(clearPrincipal).not.toHaveBeenCalled();
});

test("requests that meet an expired token share one renewal, and its failure ends nothing", async () => {
  const { sessions, renew, vault, employee } = aPhone();
  await sessions.start(employee, tokens("ana 1", 29_000));
  renew.mockRejectedValueOnce(new Error("no network"));
  const failed = await Promise.allSettled([sessions.token(), sessions.token()]);
  expect(failed.map(({ status }) => status)).toEqual(["rejected", "rejected"]);
  renew.mockResolvedValue(tokens("ana 2"));
  const first = { force: true, rejected: "ana 1" } as const;
  expect(await Promise.all([sessions.token(), sessions.token(first), sessions.token()])).toEqual(
    Array(3).fill("ana 2"),
  );
  expect(await sessions.token(first)).toBe("ana 2"); // a late refusal of the old one
  expect(renew).toHaveBeenCalledTimes(2);
  expect(JSON.parse(vault.get(employee.storeKey)!).refreshToken).toBe("refresh ana 2"); // the old one is spent
});

test("a refused renewal ends the session, and every hook hears whose it was", async () => {
  const { sessions, renew, vault, employee } = aPhone();
  const notices: SignOutNotice[] = [];
  sessions.onSignOut("before", () => Promise.reject(new Error("only for a person's own sign-out")));
  sessions.onSignOut("after", () => Promise.reject(new Error("ignored")));
  sessions.onSignOut("after", (notice) => void notices.push(notice));
  await sessions.start(employee, tokens("ana 1", 0));
  renew.mockResolvedValue(null);
  expect(await sessions.token()).toBeNull();
  const expected = { principalKey: "ana", reason: "server", code: "refresh_refused", accessToken: "ana 1" };
  expect(notices).toEqual([expect.objectContaining(expected)]);
  expect(vault.size).toBe(0);
});

test("a second press on sign-out joins the first, and revokes nobody else's session", async () => {
  const { sessions, employee } = aPhone();
  const push = answer<void>();
  const before = jest.fn(() => push.promise);
  sessions.onSignOut("before", before);
  await sessions.start(employee, tokens("ana 1"));
  const presses = [sessions.signOut(), sessions.signOut()];
  await sessions.start(employee, tokens("bob 1")); // a late answer of the browser, say
  push.give();
  await Promise.all(presses);
  expect(before).toHaveBeenCalledTimes(1);
  expect(employee.revoke).not.toHaveBeenCalledWith(expect.anything(), "bob 1");
  expect(sessions.current()?.key).toBe("bob");
});

test("a hook that never ends holds the sign-out for 6 seconds", async () => {
  jest.useFakeTimers();
  const { sessions, employee } = aPhone();
  sessions.onSignOut("before", () => new Promise(() => {}));
  await sessions.start(employee, tokens("ana 1"));
  const leaving = sessions.signOut();
  await jest.advanceTimersByTimeAsync(5999);
  expect(sessions.current()).not.toBeNull();
  await jest.advanceTimersByTimeAsync(1);
  await leaving;
  expect(sessions.current()).toBeNull();
  jest.useRealTimers();
});

test("at start an employee's session goes first, and a store that can't be read counts as signed out", async () => {
  const stored = {
    "tembra.session": JSON.stringify(tokens("owner")),
    "tembra.spaceSession": JSON.stringify(tokens("ana")),
  };
  expect((await aPhone(stored).sessions.restore())?.key).toBe("ana");
  expect(await aPhone({ "tembra.session": "{" }).sessions.restore()).toBeNull();
});
