import CalendarPlus from "lucide-react-native/icons/calendar-plus";
import { useTranslations } from "use-intl";
import {
  type ActivityInput,
  type ChatterActivity,
  type ChatterPage,
  erpChatterActivitySchema,
} from "@/contract/chatter";
import type { LookupOption } from "@/contract/fields";
import { todayIso } from "@/core/dates";
import { FormSheet } from "@/erp/framework/form/FormSheet";
import { FormChoice, FormDate, FormRelation, FormText } from "@/erp/framework/form/fields";
import { chatterKey } from "@/erp/framework/record/records";
import { useErpContext } from "@/erp/framework/space";
import type { SheetState } from "@/erp/framework/useSheet";
import { useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import { type ChatterPlace, changePage, chatterPath, cut, withActivity } from "./data";

type ScheduleSheetProps = { sheet: SheetState; place: ChatterPlace; types: ChatterPage["activityTypes"] };
type Values = { typeId?: number; date: string | null; summary: string; note: string; user: LookupOption | null };

export function ScheduleSheet({ sheet, place, types }: ScheduleSheetProps) {
  const t = useTranslations("app.form.chatter");
  const { space, kind, id } = place;
  const me = useErpContext(space).data?.user.name;
  const { mutateAsync } = useOfflineMutation<ActivityInput, ChatterActivity>({
    path: `${chatterPath(place)}/activities`,
    label: ({ summary, typeId }) =>
      `${t("schedule")} · ${cut(summary ?? types.find((type) => type.id === typeId)?.name ?? "")}`,
    invalidate: [chatterKey(space, kind, id), ["erp", space, "accueil"], ["erp", space, "badges"]],
    onSent: (activity) => changePage(place, (page) => withActivity(page, activity)),
  });
  return (
    <FormSheet
      sheet={sheet}
      texts="app.form.chatter"
      title={t("schedule")}
      icon={CalendarPlus}
      submitLabel={() => t("schedule")}
      network="queue"
      schema={erpChatterActivitySchema}
      initial={(): Values => ({ typeId: types[0]?.id, date: todayIso(), summary: "", note: "", user: null })}
      body={bodyOf}
      blocked={({ typeId, date }) => !typeId || !date}
      send={(input) => mutateAsync(input)}
    >
      {(form) => (
        <>
          <FormChoice
            form={form}
            name="typeId"
            text="type"
            required
            options={types.map(({ id: value, name: label }) => ({ value, label }))}
          />
          <FormDate form={form} name="date" text="deadline" min="today" required />
          <FormText form={form} name="summary" />
          <FormText form={form} name="note" placeholder="" kind="long" />
          <FormRelation form={form} name="user" text="assignee" placeholder={me} kind="user" preload />
        </>
      )}
    </FormSheet>
  );
}

const bodyOf = ({ typeId, date, summary, note, user }: Values) => ({
  typeId,
  date,
  summary: summary.trim() || undefined,
  note: note.trim() || undefined,
  userId: user?.id,
});
