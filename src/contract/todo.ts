// A person's own to-dos.
import { z } from "zod";
import { erpListQuery, text } from "./fields";

export const TODO_FILTERS = ["open", "done"] as const;
export type TodoFilter = (typeof TODO_FILTERS)[number];
export const todoListQuerySchema = erpListQuery(TODO_FILTERS, ["deadline"]);

const REFUSED = "validation_failed";
/** Months to 12 and days to 31; no calendar is asked. */
export const isoDaySchema = z.string().regex(/^\d{4}-(0[1-9]|1[0-2])-(0[1-9]|[12]\d|3[01])$/, REFUSED);
export const todoCreateSchema = z.object({
  name: text(200, 1),
  deadline: isoDaySchema.nullish(),
  description: text(5000).default(""),
  priority: z.boolean().default(false),
});
export const todoUpdateSchema = z.object({ done: z.boolean() });

// Answers

export type TodoItem = {
  id: number;
  name: string;
  deadline: string | null;
  late: boolean;
  done: boolean;
  priority: boolean;
  description: string;
  createdAt?: string;
};
export type TodoCounts = Record<TodoFilter, number>;
export type TodoListAnswer = { items: TodoItem[]; total: number; counts: TodoCounts };
