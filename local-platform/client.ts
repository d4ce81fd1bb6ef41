// For tests, of the platform and of the app: steer the platform, or send it something as one of its people.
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
    fault: (path: string, fault: Fault, { method, times = 1 }: { method?: string; times?: number } = {}) =>
      steer("faults", { path, fault, method, times }),
    log: (): Promise<LogEntry[]> => steer("log"),
    clock: (offset: number) => steer("clock", { offset }),
    do: (what: string, body: object) => steer("do", { what, ...body }),
  };
}

/** An employee's requests: `const gerant = await signIn(origin, "gerant"); await gerant("POST", "contacts", { name })`. */
export async function signIn(origin: string, login: string, space = "pharmacie-du-lac") {
  const { accessToken } = await (
    await send(`${origin}/api/mobile/sessions`, "POST", { space, login, password: PASSWORD })
  ).json();
  return async (method: string, path: string, body?: unknown, key: string = crypto.randomUUID()) => {
    const answer = await send(`${origin}/api/erp/${space}/${path}`, method, body, {
      authorization: `Bearer ${accessToken}`,
      "idempotency-key": key,
    });
    const text = await answer.text();
    return { status: answer.status, body: text ? JSON.parse(text) : undefined };
  };
}
