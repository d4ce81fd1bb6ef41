// Everybody's own to-dos.
import {
  type TodoItem,
  type TodoListAnswer,
  todoCreateSchema,
  todoListQuerySchema,
  todoUpdateSchema,
} from "../../src/contract/todo";
import { day, now } from "../clock";
import type { Domain } from "../domain";
import { by, matching, pageOf } from "../lists";
import { notFound } from "../refusals";
import { get, patch, post, type SpaceCall } from "../routes";
import { type Row, table } from "../store";

type Todo = Row & Omit<TodoItem, "id" | "late"> & { login: string };
const todos = table<Todo>("todo");

const shown = ({ login, writeDate, ...todo }: Todo): TodoItem => ({
  ...todo,
  late: !todo.done && !!todo.deadline && todo.deadline < day(),
});
const ownOf = ({ space, user }: SpaceCall) => todos(space).where(({ login }) => login === user.login);
const oneOf = (call: SpaceCall) => ownOf(call).find(({ id }) => id === Number(call.params.id)) ?? notFound();

const rules = {
  search: ({ name, description }: Todo) => [name, description],
  filters: { open: ({ done }: Todo) => !done, done: ({ done }: Todo) => done },
  sorts: { deadline: by(({ deadline, id }: Todo) => `${deadline ?? "9999"} ${String(id).padStart(6, "0")}`) },
};

const SUMMARIES = [
  "Rappeler le grossiste pour les gants",
  "Compter la caisse du samedi",
  "Changer l'ampoule de l'enseigne",
  "Préparer la commande de décembre",
  "Payer la facture d'eau",
  "Former Fiston au nouveau tarif",
];

export const todoDomain: Domain = {
  slug: "todo",
  routes: [
    get("todo", todoListQuerySchema, (query, call): TodoListAnswer => {
      const own = ownOf(call);
      const count = (filter: string) => matching(own, { q: query.q, filter }, rules).length;
      const { items, total } = pageOf(own, query, rules, shown);
      return { items, total, counts: { open: count("open"), done: count("done") } };
    }),
    get("todo/:id", null, (_, call) => shown(oneOf(call))),
    post("todo", todoCreateSchema, ({ deadline = null, ...body }, { space, user }) =>
      shown(todos(space).add({ ...body, deadline, done: false, login: user.login, createdAt: now().toISOString() })),
    ),
    patch("todo/:id", todoUpdateSchema, ({ done }, call) => {
      const todo = oneOf(call);
      todos(call.space).change(todo, { done });
      return shown(todo);
    }),
  ],
  sample(space, { times, pick, chance, day }) {
    times(24, (index) =>
      todos(space).add({
        name: SUMMARIES[index % SUMMARIES.length]!,
        deadline: chance(0.7) ? day(-4, 12) : null,
        done: index > 14,
        priority: chance(0.2),
        description: chance(0.3) ? "Voir le cahier rouge." : "",
        createdAt: `${day(-20, -5)}T10:00:00Z`,
        login: pick(space.employees.slice(0, 2)).login,
      }),
    );
  },
};
