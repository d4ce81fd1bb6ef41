import type { z } from "zod";
import type { FieldIssue } from "../src/contract/errors";
import { invalid } from "./refusals";
import type { Schema } from "./routes";

/** What the contract makes of a body or a query, or the refusal `validation_failed`. */
export function check(schema: Schema, given: unknown) {
  const input = given ?? {};
  const { data, error } = schema ? schema.safeParse(input) : { data: {}, error: undefined };
  if (error) invalid(...error.issues.map(issueOf));
  const unknown = droppedFrom(input, data);
  if (unknown.length) invalid(...unknown.map((path) => ({ path, message: `unknown field: ${path}` })));
  return data;
}

const issueOf = ({ path, message }: z.core.$ZodIssue): FieldIssue => ({ path: path.join("."), message });

/** The contracts leave out what they don't know. Here that is a fault of the app, and must show. */
function droppedFrom(given: unknown, kept: unknown, path = ""): string[] {
  if (!isRecord(given) || !isRecord(kept)) return [];
  return Object.entries(given).flatMap(([name, value]) => {
    const isEmpty = value === undefined || value === null || value === "";
    if (!(name in kept)) return isEmpty ? [] : [path + name];
    return droppedFrom(value, kept[name], `${path}${name}.`);
  });
}
const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === "object" && value !== null;
