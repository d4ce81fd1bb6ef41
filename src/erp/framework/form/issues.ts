import type { z } from "zod";
import type { FieldIssue } from "@/contract/errors";

/** A field's problem, and those that belong to no field. */
export type Issues = { fields: Record<string, FieldIssue>; loose: FieldIssue[] };

const fieldOf = ({ path }: FieldIssue) => path.split(".")[0]!;

/** "lines.0.productId" belongs to "lines". The first problem of a field is the one shown. */
export function groupIssues(issues: FieldIssue[], names: string[]): Issues {
  const fields: Issues["fields"] = {};
  const loose: FieldIssue[] = [];
  for (const issue of issues) {
    const name = fieldOf(issue);
    if (!names.includes(name)) loose.push(issue);
    else fields[name] ??= issue;
  }
  return { fields, loose };
}

/** What the contract's rule makes of a body, or what it has against it. */
export function checkBody<Body>(schema: z.ZodType<Body>, body: unknown): { body: Body } | { issues: FieldIssue[] } {
  const { data, error } = schema.safeParse(body);
  if (!error) return { body: data as Body };
  return { issues: error.issues.map(({ path, message }) => ({ path: path.join("."), message })) };
}

/** The entries of a refusal that name a field. */
export function refusedFields(details: unknown): FieldIssue[] {
  if (!Array.isArray(details)) return [];
  return details
    .filter((entry): entry is { path: string; message?: unknown } => typeof entry?.path === "string")
    .map(({ path, message }) => ({ path, message: typeof message === "string" ? message : "validation_failed" }));
}

/** A code that the messages may know, in contrast to a validator's own sentence. */
export const isCode = (message: string): boolean => /^[a-z][a-z0-9_]*$/.test(message);
