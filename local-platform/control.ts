// What tests steer: faults, the log, the clock, a fresh start, and what somebody else does meanwhile.
import { setTimeout as sleep } from "node:timers/promises";
import type { FastifyInstance, FastifyRequest } from "fastify";
import { decodeJwt } from "jose";
import { IDEMPOTENCY_HEADER } from "../src/contract/fields";
import { now, shiftClock } from "./clock";

export type Fault =
  | "lost" // applied, but the answer never leaves
  | "cut" // never applied: the line breaks
  | "doubt" // as "lost", and from then on the platform says that it can't tell whether the write was applied
  | { delay: number } // held for so many milliseconds, with its key in progress
  | { status: number; code: string; message?: string; details?: unknown }; // answered so, never applied
/** Strikes the next `times` requests whose path, as the log has it, fits the regular expression. */
export type PlannedFault = { method?: string; path: string; times: number; fault: Fault };
export type LogEntry = { who: string; method: string; path: string; key?: string; status?: number; fault?: Fault };

const PROBES = ["HEAD", "OPTIONS"]; // of phones and browsers, at any moment: only a fault that names them strikes them

let planned: PlannedFault[] = [];
let log: LogEntry[] = [];
const entries = new WeakMap<object, LogEntry>();

export const faultOf = (request: FastifyRequest) => entries.get(request.raw)?.fault;

/** A delay holds a request that has begun: its key is in progress meanwhile. */
export async function holdBack(request: FastifyRequest) {
  const fault = faultOf(request);
  if (typeof fault === "object" && "delay" in fault) await sleep(fault.delay);
}

/** With a few letters that are no answer: what met only silence, a browser may send again by itself. */
const breakOff = ({ raw: { socket } }: FastifyRequest) => void socket.end("no answer\r\n", () => socket.destroy());

function strike(method: string, path: string): Fault | undefined {
  const fits = (one: PlannedFault) =>
    one.times > 0 && (one.method ?? (PROBES.includes(method) ? "" : method)) === method && RegExp(one.path).test(path);
  const hit = planned.find(fits);
  if (hit) hit.times -= 1;
  return hit?.fault;
}

/** Writes down each request to the platform and the sign-in provider, and lets the planned faults strike. */
export function watch(app: FastifyInstance) {
  app.addHook("onRequest", async (request, reply) => {
    const { method, url, headers } = request;
    if (!/^\/(api|oidc)\//.test(url)) return;
    const path = url.replace(/^\/api/, "");
    const fault = strike(method, path);
    const key = headers[IDEMPOTENCY_HEADER.toLowerCase()] as string | undefined;
    const entry: LogEntry = { who: bearerOf(headers.authorization), method, path, key, fault };
    entries.set(request.raw, entry);
    if (!PROBES.includes(method)) log.push(entry);
    if (fault === "cut") {
      reply.hijack();
      breakOff(request);
    } else if (fault === "lost" || fault === "doubt") {
      const { raw } = reply; // all runs as usual, but not a byte leaves
      raw.write = () => true;
      raw.end = () => {
        entry.status = raw.statusCode;
        breakOff(request);
        return raw;
      };
    } else if (typeof fault === "object" && "status" in fault) {
      const { status, ...refusal } = fault;
      return reply.code(status).send({ message: refusal.code, ...refusal });
    } else if (url.startsWith("/oidc")) await holdBack(request); // those to /api are held once their key is taken
  });
  app.addHook("onSend", async (_request, reply) => {
    reply.header("date", now().toUTCString());
  });
  app.addHook("onResponse", async (request, reply) => {
    const entry = entries.get(request.raw);
    if (entry && entry.fault !== "cut") entry.status ??= reply.statusCode;
  });
}

/** Whom the token names, be it valid or not. */
function bearerOf(authorization = "") {
  try {
    return decodeJwt(authorization.replace("Bearer ", "")).sub ?? "";
  } catch {
    return ""; // nobody is signed in
  }
}

type Act = (body: never) => unknown;
/** `acts`: what somebody else can do, by name. `reset` makes the sample data anew. */
export function controls(app: FastifyInstance, acts: Record<string, Act>, reset: () => void) {
  const startAnew = () => {
    planned = [];
    log = [];
    shiftClock(0);
    reset();
    return {};
  };
  startAnew();
  app.post("/control/reset", async () => startAnew());
  app.get("/control/log", async () => log);
  app.post<{ Body: PlannedFault }>("/control/faults", async ({ body }) => {
    planned.push({ ...body });
    return {};
  });
  app.post<{ Body: { offset: number } }>("/control/clock", async ({ body }) => {
    shiftClock(body.offset);
    return {};
  });
  app.post<{ Body: { what: string } }>("/control/do", async ({ body }, reply) => {
    const act = acts[body.what];
    if (act) return act(body as never) ?? {};
    const known = Object.keys(acts).join(", ");
    return reply.code(400).send({ message: `Nobody can do "${body.what}". Known: ${known}` });
  });
}
