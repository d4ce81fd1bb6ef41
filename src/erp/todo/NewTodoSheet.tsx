import Plus from "lucide-react-native/icons/plus";
import { useTranslations } from "use-intl";
import { todoCreateSchema } from "@/contract/todo";
import { FormChoice, FormDate, FormSheet, FormText, placeOf, type SheetState, useVerbs } from "@/erp/framework";

type Values = { name: string; deadline: string | null; priority: boolean; description: string };
type Body = ReturnType<typeof todoCreateSchema.parse>;

/** What is typed stays until the to-do is added. */
export function NewTodoSheet({ space, sheet }: { space: string; sheet: SheetState }) {
  const t = useTranslations("erp.todo.form");
  const place = placeOf(space, "todo", 0);
  const verbs = useVerbs(place);
  return (
    <FormSheet<Values, Body>
      sheet={sheet}
      texts="erp.todo.form"
      icon={Plus}
      keep={place.key}
      schema={todoCreateSchema}
      initial={() => ({ name: "", deadline: null, priority: false, description: "" })}
      errorText={(path) => (path === "name" ? t("nameRequired") : undefined)}
      send={(body) =>
        verbs.run({
          key: "new",
          path: "",
          body,
          makes: true,
          label: body.name,
          record: false,
          done: t("created", { name: body.name }),
          throws: true,
        })
      }
    >
      {(form) => (
        <>
          <FormText form={form} name="name" required />
          <FormDate form={form} name="deadline" min="today" />
          <FormChoice
            form={form}
            name="priority"
            chips
            options={[
              { value: false, label: t("normal") },
              { value: true, label: t("high") },
            ]}
          />
          <FormText form={form} name="description" kind="long" />
        </>
      )}
    </FormSheet>
  );
}
