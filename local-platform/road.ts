// The road of every request: who asks, the space, the right, the key, the contract, the domain's rule, the answer.
import { createHash } from "node:crypto";
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { IDEMPOTENCY_HEADER } from "../src/contract/fields";
import { ENTETE_JETON_LECTURE } from "../src/contract/takeover";
import { check } from "./check";
import { faultOf, holdBack } from "./control";
import { closeKey, freeKey, printOf, takeKey } from "./idempotency";
import { employeeIn, isReady, type Person, people, spaceOf } from "./people";
import { accountOf } from "./provider";
import { denied, notFound, Question, Refusal, refuse } from "./refusals";
import { FileAnswer, type Route, type SpaceCall, type Upload } from "./routes";
import { employeeOf } from "./sessions";
import { atomically } from "./store";

type AnyCall = Pick<SpaceCall, "person" | "params" | "files" | "key" | "readToken"> & Partial<SpaceCall>;
const VISITOR: Person = { id: "", name: "", roles: [], spaces: [] };

export function mount(app: FastifyInstance, routes: Route[]) {
  for (const route of routes) {
    const url = route.path.startsWith("/") ? `/api${route.path}` : `/api/erp/:space/${route.path}`;
    app.route({ method: route.method, url, handler: (request, reply) => travel(route, request, reply) });
  }
}

async function travel(route: Route, request: FastifyRequest, reply: FastifyReply) {
  const call = await callOf(route, request);
  const isWrite = route.method !== "GET";
  const input = isWrite && route.method !== "DELETE" ? await bodyOf(request, call.files) : request.query;
  if (!isWrite || route.isKeyless) {
    await holdBack(request);
    return send(reply, run(route, input, call));
  }
  takeKey(call.key, printOf(call.person.id, route.method, request.url, input, call.files));
  let isAnswered = false; // by a question too: its key is used up, although nothing was done
  try {
    await holdBack(request);
    const answer = run(route, input, call);
    isAnswered = true;
    return send(reply, answer);
  } finally {
    if (isAnswered) closeKey(call.key, faultOf(request) === "doubt");
    else freeKey(call.key);
  }
}

function run(route: Route, input: unknown, call: AnyCall) {
  try {
    const checked = check(route.schema, input);
    return atomically(
      () => route.run(checked as never, call as never),
      (answer) => !(answer instanceof Question),
    );
  } catch (failure) {
    if (failure instanceof Refusal) route.onRefusal?.(failure, input, call as SpaceCall);
    throw failure;
  }
}

async function callOf(route: Route, { headers, params }: FastifyRequest): Promise<AnyCall> {
  const person = route.isOpen ? VISITOR : await personOf(headers.authorization);
  const key = String(headers[IDEMPOTENCY_HEADER.toLowerCase()] ?? "");
  const readToken = String(headers[ENTETE_JETON_LECTURE] ?? "");
  const call: AnyCall = { person, params: params as Record<string, string>, files: {}, key, readToken };
  if (route.path.startsWith("/")) return call;
  const space = spaceOf(call.params.space!);
  const user = employeeIn(space, person);
  if (!isReady(space)) refuse("space_not_open");
  if (route.app && !space.apps.includes(route.app)) notFound();
  if (route.right && !user.rights[route.right]) denied();
  return { ...call, space, user, may: (right) => !!user.rights[right] };
}

async function personOf(authorization = ""): Promise<Person> {
  const token = authorization.replace("Bearer ", "") || refuse("unauthenticated", undefined, 401);
  const account = people.accounts.get((await accountOf(token)) ?? "");
  return employeeOf(token) ?? account ?? refuse("session_revoked", undefined, 401);
}

async function bodyOf(request: FastifyRequest, files: Record<string, Upload>) {
  if (!request.isMultipart()) return request.body;
  const fields: Record<string, unknown> = {};
  for await (const part of request.parts())
    if (part.type === "field") fields[part.fieldname] = part.value;
    else files[part.fieldname] = { name: part.filename, type: part.mimetype, bytes: await part.toBuffer() };
  return fields;
}

function send(reply: FastifyReply, answer: unknown) {
  if (answer === undefined) return reply.code(204).send();
  if (answer instanceof FileAnswer) return reply.type(answer.type).send(answer.bytes);
  const content = answer instanceof Question ? answer.answer : answer;
  if (isStamped(content)) reply.header("etag", tagOf({ ...content, fetchedAt: undefined }));
  return reply.type("application/json").send(JSON.stringify(content));
}
/** It tells when it was read. That alone makes no new version of it. */
const isStamped = (content: unknown): content is { fetchedAt: string } =>
  typeof content === "object" && content !== null && "fetchedAt" in content;
const tagOf = (content: object) => `"${createHash("sha1").update(JSON.stringify(content)).digest("base64url")}"`;

export function answerFailure(error: FastifyError | Refusal, _request: FastifyRequest, reply: FastifyReply) {
  const { message } = error;
  if (error instanceof Refusal) {
    const { status, code, details } = error;
    return reply.code(status).send({ code, message, details });
  }
  const status = error.statusCode ?? 500;
  if (status === 413) return reply.code(413).send({ code: "file_too_large", message });
  if (status < 500) return reply.code(status).send({ code: "validation_failed", message, details: [] });
  console.error(error); // a fault of a domain's rule: its trace is wanted
  return reply.code(500).send({ code: "internal_error", message });
}
