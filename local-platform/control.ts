// What tests steer: faults, the log, the clock, a fresh start, and what somebody else does meanwhile.

import { setTimeout as sleep } from "node:timers/promises";
import type { FastifyInstance, FastifyRequest } from "fastify";
import { now, shiftClock } from "./clock";

export type Fault =
  "lost" | "cut" | "doubt" | { delay: number } | { status: number; code: string; message?: string; details?: unknown };
type Planned = { method?: string; path: string; times: number; fault: Fault };
export type LogEntry = { who: string; method: string; path: string; key?: string; status?: number; fault?: Fault };

let planned: Planned[] = [];
let log: LogEntry[] = [];
const traces = new WeakMap<object, LogEntry>();
/** The log's line of a request; the road writes into it who sent it. */
export const trace = (request: FastifyRequest) => traces.get(request.raw)!;

/** A delay holds a request that has begun: its key is in progress meanwhile. */
export async function holdBack(request: FastifyRequest) {
  const { fault } = trace(request);
  if (typeof fault === "object" && "delay" in fault) await sleep(fault.delay);
}

export function watch(app: FastifyInstance) {
  app.addHook("onRequest", async (request, reply) => {
    const path = request.url.replace(/^\/api/, ""),
      { method } = request;
    reply.raw.setHeader("date", now().toUTCString());
    if (path.startsWith("/control")) return;
    const hit = planned.find(
      (one) => one.times > 0 && (!one.method || one.method === method) && new RegExp(one.path).test(path),
    );
    if (hit) hit.times--;
    const fault = hit?.fault,
      entry: LogEntry = { who: "", method, path, key: request.headers["idempotency-key"] as string | undefined, fault };
    traces.set(request.raw, entry);
    log.push(entry);
    if (fault === "cut") {
      reply.hijack();
      request.raw.socket.destroy();
      return reply;
    }
    if (fault === "lost" || fault === "doubt") {
      // applied as usual, but not a byte leaves
      const { raw } = reply;
      raw.write = () => true;
      raw.end = () => ((entry.status = raw.statusCode), request.raw.socket.destroy(), raw);
    }
    if (path.startsWith("/oidc")) await holdBack(request); // requests to /api are held once their key is taken
    if (typeof fault === "object" && "status" in fault)
      return reply.code(fault.status).send({ message: fault.code, ...fault, status: undefined });
  });
  app.addHook("onResponse", async (request, reply) => {
    const entry = traces.get(request.raw);
    if (entry && entry.fault !== "cut") entry.status ??= reply.statusCode;
  });
}

/** `acts`: what somebody else can do, by name. `reset` makes the sample data anew. */
export function controls(app: FastifyInstance, acts: Record<string, (body: never) => unknown>, reset: () => void) {
  const startAnew = () => {
    planned = [];
    log = [];
    shiftClock(0);
    reset();
  };
  startAnew();
  app.post("/control/reset", async () => (startAnew(), {}));
  app.post<{ Body: Planned }>("/control/faults", async ({ body }) => (planned.push({ ...body }), {}));
  app.get("/control/log", async () => log);
  app.post<{ Body: { offset: number } }>("/control/clock", async ({ body }) => (shiftClock(body.offset), {}));
  app.post<{ Body: { what: string } }>("/control/do", async ({ body }, reply) => {
    const act = acts[body.what];
    return act
      ? (act(body as never) ?? {})
      : reply.code(400).send({ message: `Nobody can do "${body.what}". Known: ${Object.keys(acts).join(", ")}` });
  });
}
