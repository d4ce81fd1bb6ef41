// What a domain says of a request that it answers.
import { z } from "zod";
import type { AppRights } from "../src/contract/fields";
import type { Employee, Person, Space } from "./people";
import type { Refusal } from "./refusals";

export type Upload = { name: string; type: string; bytes: Buffer };
type PlatformCall = {
  person: Person;
  params: Record<string, string>;
  files: Record<string, Upload>;
  key: string;
  readToken: string;
};
export type SpaceCall = PlatformCall & {
  space: Space;
  user: Employee;
  may(right: keyof AppRights): boolean;
};
/** A path that begins with "/" lies on the platform itself; any other lies in a space, below /erp/<space>/. */
type CallAt<Path extends string> = Path extends `/${string}` ? PlatformCall : SpaceCall;

export type Schema = z.ZodType | null;
export type Output<S extends Schema> = S extends z.ZodType ? z.output<S> : undefined;
type Method = "GET" | "POST" | "PUT" | "PATCH" | "DELETE";
type Options = {
  right?: keyof AppRights;
  isKeyless?: true; // a write without an idempotency key
  isOpen?: true; // nobody needs to be signed in
  onRefusal?(refusal: Refusal, input: unknown, call: PlatformCall | SpaceCall): void; // what remains of a refused request
};
export type Route = Options & {
  method: Method;
  path: string;
  schema: Schema;
  app?: string; // a space without this app doesn't know the address
  run(input: never, call: never): unknown;
};

/**
 * `schema` checks the body, or the query of a GET or DELETE; null: there is none.
 * The rule is synchronous: it applies whole or, if it throws, not at all. What it returns is the answer.
 */
const routeOf =
  (method: Method) =>
  <Path extends string, S extends Schema>(
    path: Path,
    schema: S,
    run: (input: Output<S>, call: CallAt<Path>) => unknown,
    options: Options = {},
  ): Route => ({ method, path, schema, run, ...options });

export const get = routeOf("GET");
export const post = routeOf("POST");
export const put = routeOf("PUT");
export const patch = routeOf("PATCH");
export const del = routeOf("DELETE");

/** An answer that is a picture or a document. */
export class FileAnswer {
  constructor(
    readonly bytes: Buffer,
    readonly type: string,
  ) {}
}

/** Sizes and versions of pictures: the platform has one of each. */
export const pictureQuery = z.object({ size: z.enum(["128", "256"]), v: z.string().optional() });
