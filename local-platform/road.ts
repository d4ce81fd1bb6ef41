// The road of every request: sign-in, rights, idempotency, validation, the domain's rule, the answer.
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import type { z } from "zod";
import type { AppRights } from "../src/contract/fields";
import { holdBack, trace } from "./control";
import {
  type Employee,
  employeeOf,
  isAdmin,
  isReady,
  isTeam,
  type Person,
  personOf,
  type Space,
  spaceOf,
} from "./people";
import { denied, invalid, Question, Refusal, refuse } from "./refusals";
import { atomically } from "./store";

export type Upload = { name: string; type: string; bytes: Buffer };
type Common = { person: Person; params: Record<string, string>; files: Record<string, Upload>; key: string };
export type SpaceCall = Common & { space: Space; user: Employee; may(right: keyof AppRights, app?: string): boolean };
/** A path that begins with "/" lies on the platform itself; any other lies in a space, below /erp/<space>/. */
type CallAt<Path extends string> = Path extends `/${string}` ? Common : SpaceCall;
export type Schema = z.ZodType | null;
export type Output<S extends Schema> = S extends z.ZodType ? z.output<S> : undefined;

type Method = "GET" | "POST" | "PUT" | "PATCH" | "DELETE";
type Options = {
  right?: keyof AppRights; // of the path's first part, the app
  keyless?: true; // a write without an idempotency key
  for?: "anyone" | "team" | "admin"; // any signed-in person
};
export type Route = Options & { method: Method; path: string; schema: Schema; run(input: never, call: never): unknown };

/** `schema` checks the body, or the query of a GET or DELETE. The rule is synchronous: it applies whole or, if it throws, not at all. */
const route =
  (method: Method) =>
  <Path extends string, S extends Schema>(
    path: Path,
    schema: S,
    run: (input: Output<S>, call: CallAt<Path>) => unknown,
    options: Options = {},
  ): Route => ({
    method,
    path,
    schema,
    run,
    ...options,
  });
export const get = route("GET"),
  post = route("POST"),
  put = route("PUT"),
  patch = route("PATCH"),
  del = route("DELETE");

export const file = (bytes: Buffer, type: string) => ({ bytes, type }) as const;

type Held = { print: string; state: "running" | "done" | "unknown" };
export const keys = new Map<string, Held>();
const KEPT = {
  running: "idempotency_in_progress",
  done: "idempotency_write_done",
  unknown: "idempotency_write_unknown",
};
function take(key: string, print: string) {
  const former = keys.get(key);
  if (former) refuse(former.print === print ? KEPT[former.state] : "idempotency_key_reused");
  keys.set(key, { print, state: "running" });
}

export function mount(app: FastifyInstance, routes: Route[]) {
  for (const route of routes) {
    const url = route.path.startsWith("/") ? `/api${route.path}` : `/api/erp/:space/${route.path}`;
    app.route({ method: route.method, url, handler: (request, reply) => travel(route, request, reply) });
  }
}

async function travel(route: Route, request: FastifyRequest, reply: FastifyReply) {
  const call = await caller(route, request);
  const byQuery = route.method === "GET" || route.method === "DELETE";
  const input = byQuery ? request.query : await bodyOf(request, call);
  const keyed = route.method !== "GET" && !route.keyless;
  if (keyed) {
    // a sale that waited says anew at each sending when it was sent
    const print = JSON.stringify([call.person.id, route.method, request.url, input], (name, value) =>
      name === "sentAt" ? undefined : value,
    );
    take(call.key || refuse("idempotency_key_missing", undefined, 400), print);
  }
  let applied = false;
  try {
    await holdBack(request);
    const checked = route.schema ? check(route.schema, input ?? {}) : undefined;
    const answer = atomically(
      () => route.run(checked as never, call as never),
      (result) => !(result instanceof Question),
    );
    applied = !(answer instanceof Question);
    return send(reply, answer instanceof Question ? answer.answer : answer);
  } finally {
    // a refusal or a question leaves the key free: the same press may come again
    if (keyed && applied)
      keys.set(call.key, { ...keys.get(call.key)!, state: trace(request).fault === "doubt" ? "unknown" : "done" });
    else if (keyed) keys.delete(call.key);
  }
}

async function caller(route: Route, request: FastifyRequest): Promise<Common & Partial<SpaceCall>> {
  const { headers } = request,
    params = request.params as Record<string, string>;
  const visitor: Person = { id: "", name: "", roles: [], spaces: [] };
  const person = route.for === "anyone" && !headers.authorization ? visitor : await personOf(headers.authorization);
  trace(request).who = person.id;
  const call = { person, params, files: {}, key: String(headers["idempotency-key"] ?? "") };
  if (route.path.startsWith("/")) {
    const allowed = route.for === "admin" ? isAdmin(person) : route.for !== "team" || isTeam(person);
    if (!allowed) refuse("permission_denied", undefined, 403);
    return call;
  }
  const space = spaceOf(params.space!),
    user = employeeOf(person, space) ?? denied();
  if (!isReady(space)) refuse("space_not_open");
  const may: SpaceCall["may"] = (right, app = route.path.split("/")[0]!) => !!user.rights(app)[right];
  if (route.right && !may(route.right)) denied();
  return { ...call, space, user, may };
}

async function bodyOf(request: FastifyRequest, call: Common) {
  if (!request.isMultipart()) return request.body;
  const fields: Record<string, unknown> = {};
  for await (const part of request.parts())
    if (part.type === "field") fields[part.fieldname] = part.value;
    else call.files[part.fieldname] = { name: part.filename, type: part.mimetype, bytes: await part.toBuffer() };
  return fields;
}

function check(schema: z.ZodType, input: unknown) {
  const { data, error } = schema.safeParse(input);
  const codeOf = (message: string) => (/^[a-z_]+$/.test(message) ? message : "validation_failed");
  if (error) invalid(...error.issues.map(({ path, message }) => ({ path: path.join("."), message: codeOf(message) })));
  return data;
}

function send(reply: FastifyReply, answer: unknown) {
  if (answer === undefined) return reply.code(204).send();
  const { bytes, type } = (answer ?? {}) as Partial<ReturnType<typeof file>>;
  if (bytes) return reply.type(type!).send(bytes);
  return reply.type("application/json").send(JSON.stringify(answer));
}

export function answerFailure(error: Error & { statusCode?: number }, _request: FastifyRequest, reply: FastifyReply) {
  if (error instanceof Refusal)
    return reply.code(error.status).send({ code: error.code, message: error.message, details: error.details });
  if (error.statusCode === 413) return reply.code(413).send({ code: "file_too_large", message: error.message });
  console.error(error); // a fault of a domain's rule: its trace is wanted
  return reply.code(error.statusCode ?? 500).send({ code: "internal_error", message: error.message });
}
