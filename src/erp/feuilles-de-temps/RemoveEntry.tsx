import Trash2 from "lucide-react-native/icons/trash-2";
import { useTranslations } from "use-intl";
import type { TimesheetEntry } from "@/contract/feuilles-de-temps";
import { useDates } from "@/core/dates";
import { type ErpRecord, type Form, leaveScreen, useSheet, useTeamFormat, useVerbs } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { dots } from "@/ui/say";
import type { EntryValues } from "./entryValues";

type RemoveEntryProps = { form: Form<EntryValues>; record: ErpRecord<TimesheetEntry>; entry: TimesheetEntry };

export function RemoveEntry({ form, record, entry }: RemoveEntryProps) {
  const t = useTranslations("erp.feuilles-de-temps.form");
  const shared = useTranslations("erp.employes.shared");
  const { weekday } = useDates();
  const { hours } = useTeamFormat();
  const verbs = useVerbs(record);
  const sheet = useSheet();
  const { project, date } = entry;
  const about = { hours: hours(entry.hours), project: project.name };
  const remove = async () => {
    const result = await verbs.run({
      key: "remove",
      method: "DELETE",
      path: "",
      queue: t("removeLabel", about),
      record: null,
      done: t("removed"),
      queued: shared("queued"),
      after() {
        form.reset(); // nothing typed is worth a question on the way out
        setTimeout(() => leaveScreen(record.list)); // once the form has taken note
      },
    });
    if (!result) throw new Error("refused"); // the sheet stays, and offers it again
  };
  return (
    <>
      <Button
        variant="ghost"
        icon={Trash2}
        label={t("remove")}
        disabled={form.submitting}
        onPress={() => sheet.open()}
      />
      <ConfirmSheet
        visible={sheet.visible}
        onClose={sheet.onClose}
        tone="danger"
        title={t("removeTitle")}
        message={dots(about.project, about.hours, weekday(date))}
        confirmLabel={t("remove")}
        cancelLabel={t("back")}
        onConfirm={remove}
      />
    </>
  );
}
