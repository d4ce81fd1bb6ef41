/*
 * Asks why an opportunity was lost and sends the answer through the verbs its caller passes in.
 * The reasons are read when the sheet is shown, and both the reason and the note may be left
 * empty.
 */
import { useQuery } from "@tanstack/react-query";
import ThumbsDown from "lucide-react-native/icons/thumbs-down";
import { useTranslations } from "use-intl";
import { type CrmLead, crmLostSchema } from "@/contract/crm";
import type { Named } from "@/contract/fields";
import { type ErpRecord, FormChoice, FormSheet, FormText, readNow, type SheetState, type Verbs } from "@/erp/framework";
import { erpRead } from "@/offline/reads";

/**
 * Thirty minutes.
 */
const FRESH = 1_800_000; // milliseconds

type Reason = { reasonId: number | null; note: string };
type LostSheetProps = { sheet: SheetState; record: ErpRecord<CrmLead>; verbs: Verbs<CrmLead> };

export function LostSheet({ sheet, record, verbs }: LostSheetProps) {
  const t = useTranslations("erp.crm.lost");
  // Tied to the sheet's visibility, so opening the detail screen does not read the reasons. Until
  // they arrive the choice has an empty list.
  const reasons = useQuery(
    erpRead<Named[]>(record.space, ["crm", "lost-reasons"], "crm/lost-reasons", { fresh: FRESH, when: sheet.visible }),
  ).data;
  // A null reason and a blank note both become undefined, so a note of spaces is not sent as text.
  return (
    <FormSheet<Reason, object>
      sheet={sheet}
      texts="erp.crm.lost"
      icon={ThumbsDown}
      tone="danger"
      schema={crmLostSchema}
      initial={() => ({ reasonId: null, note: "" })}
      body={({ reasonId, note }) => ({ reasonId: reasonId ?? undefined, note: note.trim() || undefined })}
      send={(body) =>
        verbs.run({
          key: "lost",
          body,
          // Judges by the state of the record, read through readNow, whether the loss was
          // recorded.
          wasApplied: async () => (await readNow(record)).state === "lost",
          done: t("done"),
        })
      }
    >
      {(form) => (
        <>
          <FormChoice
            form={form}
            name="reasonId"
            text="reason"
            options={(reasons ?? []).map(({ id, name }) => ({ value: id as number | null, label: name }))}
          />
          <FormText form={form} name="note" kind="long" />
        </>
      )}
    </FormSheet>
  );
}
