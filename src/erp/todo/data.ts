import { useTranslations } from "use-intl";
import { TODO_FILTERS, type TodoCounts, type TodoItem, type TodoListAnswer } from "@/contract/todo";
import { daysBetween, useDates } from "@/core/dates";
import { type CachePatch, type ListSource, ONE_READ, patch, placeOf, useVerbs } from "@/erp/framework";
import { useToday } from "@/ui/useToday";

export const todoList = (space: string): ListSource<TodoItem, { counts: TodoCounts }> => ({
  ...ONE_READ,
  key: ["erp", space, "todo", "list"],
  path: `/erp/${space}/todo`,
  filters: TODO_FILTERS,
});

/** Ticks a to-do or takes the tick back: it shows at once, in every list and in their counts. */
export function useTick(space: string, todo: Pick<TodoItem, "id">) {
  const t = useTranslations("erp.todo");
  const place = placeOf(space, "todo", todo.id);
  const verbs = useVerbs(place);
  const tick = (shown: TodoItem) => {
    const { name } = shown;
    const key = shown.done ? "undone" : "done";
    return verbs.run({
      key,
      method: "PATCH",
      path: "",
      body: { done: !shown.done },
      queue: t(`queue.${key}`, { name }),
      patch: ticked(space, shown),
      done: t(`toast.${key}`, { name }),
      queued: t("toast.queued"),
    });
  };
  return { tick, isBusy: verbs.running !== undefined };
}

type Pages = { pages: TodoListAnswer[]; pageParams: unknown[] };

/** What a tick changes in the lists that the phone holds. One that was read since the tick has it: it stays as it is. */
export function ticked(space: string, shown: TodoItem): CachePatch[] {
  const done = !shown.done;
  const tick = (todo: TodoItem): TodoItem => ({ ...todo, done, late: !done && todo.late });
  const lists = TODO_FILTERS.map((filter) =>
    patch<Pages>(["erp", space, "todo", "list", { filter }], (held) => {
      const isHome = (filter === "done") === done;
      const isHere = held.pages.some(({ items }) => items.some(({ id }) => id === shown.id));
      if (isHere === isHome) return held;
      const moved = (items: TodoItem[], isFirst: boolean) =>
        isHome ? [...(isFirst ? [tick(shown)] : []), ...items] : items.filter(({ id }) => id !== shown.id);
      return {
        ...held,
        pages: held.pages.map((page, index) => ({
          ...page,
          items: moved(page.items, index === 0),
          total: page.total + (isHome ? 1 : -1),
          counts: {
            open: Math.max(0, page.counts.open + (done ? -1 : 1)),
            done: Math.max(0, page.counts.done + (done ? 1 : -1)),
          },
        })),
      };
    }),
  );
  return [...lists, patch(["erp", space, "todo", "item", shown.id], tick, shown)];
}

/** "Demain", "Hier", else the day. `exact`: written out, after the word. */
export function useDeadlineText() {
  const t = useTranslations("erp.todo.deadline");
  const dates = useDates();
  const today = useToday();
  return (deadline: string, exact = false): string => {
    const near = { "-1": t("yesterday"), "0": t("today"), "1": t("tomorrow") }[daysBetween(today, deadline)];
    if (!exact) return near ?? dates.weekday(deadline);
    return [near, dates.full(deadline)].filter(Boolean).join(" · ");
  };
}
