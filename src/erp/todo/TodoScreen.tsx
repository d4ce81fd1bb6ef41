import { useLocalSearchParams } from "expo-router";
import CheckCheck from "lucide-react-native/icons/check-check";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { ListScreen, useList, usePendingWrites, useSpace } from "@/erp/framework";
import { todoList } from "./data";
import { NewTodoSheet } from "./NewTodoSheet";
import { TodoRow } from "./TodoRow";

/** The person's own list. `?nouveau=1` opens it on a new one. */
export function TodoScreen() {
  const t = useTranslations("erp.todo");
  const space = useSpace();
  const list = useList(todoList(space));
  const pending = usePendingWrites(space, "todo", list.key);
  const { nouveau } = useLocalSearchParams<{ nouveau?: string }>();
  const [isAdding, setAdding] = useState(nouveau === "1");
  const filter = list.filter === "done" ? "done" : "open";
  return (
    <>
      <ListScreen
        list={list}
        texts="erp.todo"
        icon={CheckCheck}
        counts={list.first?.counts}
        create={{ to: () => setAdding(true), network: "required", inEmpty: filter === "open" }}
        words={{
          empty: list.q ? t("empty.noMatch", { q: list.q }) : t(`empty.${filter}Title`),
          emptyBody: list.q ? "" : t(`empty.${filter}Body`),
        }}
      >
        {(todo) => <TodoRow space={space} todo={todo} isPending={pending.get(todo.id) === "waiting"} />}
      </ListScreen>
      <NewTodoSheet space={space} sheet={{ visible: isAdding, onClose: () => setAdding(false) }} />
    </>
  );
}
