// For tests, of the platform and of the app: steer the platform, or send it something as one of its people.
import { IDEMPOTENCY_HEADER } from "../src/contract/fields";
import type { Fault, LogEntry } from "./control";
import { PASSWORD } from "./people";

const send = (url: string, method: string, body?: unknown, headers: Record<string, string> = {}) =>
  fetch(url, {
    method,
    headers: { ...(body !== undefined && { "content-type": "application/json" }), ...headers },
    body: body === undefined ? undefined : JSON.stringify(body),
  });

export function controlsOf(origin: string) {
  const steer = async (name: string, body?: object) => {
    const answer = await send(`${origin}/control/${name}`, body ? "POST" : "GET", body);
    if (!answer.ok) throw new Error(await answer.text());
    return answer.json();
  };
  return {
    reset: () => steer("reset", {}),
    /** Strikes the next `times` requests whose path (without /api, with its query) fits the regular expression. */
    fault: (path: string, fault: Fault, { method, times = 1 }: { method?: string; times?: number } = {}) =>
      steer("faults", { path, fault, method, times }),
    log: (): Promise<LogEntry[]> => steer("log"),
    clock: (offset: number) => steer("clock", { offset }),
    do: (what: string, body: object) => steer("do", { what, ...body }),
  };
}

/** An employee's requests: `const gerant = await signIn(origin, "gerant"); await gerant("POST", "contacts", { name })`. */
export async function signIn(origin: string, login: string, space = "pharmacie-du-lac") {
  const answer = await send(`${origin}/api/mobile/sessions`, "POST", { space, login, password: PASSWORD });
  const { accessToken } = await answer.json();
  return requestsOf(`${origin}/api/erp/${space}/`, accessToken);
}

/** Requests under an address with somebody's token, each with a new key unless one is given. */
export const requestsOf =
  (base: string, token: string) =>
  async (method: string, path: string, body?: unknown, key: string = crypto.randomUUID()) => {
    const headers = { authorization: `Bearer ${token}`, [IDEMPOTENCY_HEADER]: key };
    const answer = await send(base + path, method, body, headers);
    const text = await answer.text();
    return { status: answer.status, body: text ? JSON.parse(text) : undefined };
  };
