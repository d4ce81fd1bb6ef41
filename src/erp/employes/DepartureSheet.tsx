import LogOut from "lucide-react-native/icons/log-out";
import { useTranslations } from "use-intl";
import { employeesDepartureSchema } from "@/contract/employes";
import { todayIso } from "@/core/dates";
import { FormChoice, FormDate, FormSheet, leaveScreen, type SheetState, useVerbs } from "@/erp/framework";
import { SkeletonList } from "@/ui/SkeletonList";
import { useDepartureReasons, type useEmployee } from "./data";

type Values = { reasonId: number | null; date: string | null };
type Body = ReturnType<typeof employeesDepartureSchema.parse>;
type DepartureSheetProps = { sheet: SheetState; record: ReturnType<typeof useEmployee>; name: string };

/** Archives the record of somebody who leaves. */
export function DepartureSheet({ sheet, record, name }: DepartureSheetProps) {
  const t = useTranslations("erp.employes.departure");
  const { space, list } = record;
  const verbs = useVerbs(record);
  const reasons = useDepartureReasons(space, sheet.visible);
  const choices = reasons.data ?? [];
  return (
    <FormSheet<Values, Body>
      sheet={sheet}
      texts="erp.employes.departure"
      title={t("title", { name })}
      description={t("description", { name })}
      icon={LogOut}
      tone="danger"
      keep
      submitLabel={() => t("confirm")}
      schema={employeesDepartureSchema}
      initial={() => ({ reasonId: null, date: todayIso() })}
      // A space that keeps reasons wants one.
      body={({ reasonId, date }) => ({ date, reasonId: reasonId ?? (choices.length ? 0 : undefined) })}
      errorText={(path) => (path === "reasonId" ? t("needReason") : undefined)}
      blocked={() => reasons.isLoading}
      send={(body) =>
        verbs.run({
          key: "departure",
          body,
          record: null,
          done: t("done", { name }),
          saved: t("done", { name }),
          throws: true,
          after: () => leaveScreen(list),
        })
      }
    >
      {(form) => (
        <>
          {reasons.isLoading && <SkeletonList rows={1} avatar={false} />}
          {choices.length > 0 && (
            <FormChoice
              form={form}
              name="reasonId"
              text="reason"
              required
              options={choices.map(({ id, name }) => ({ value: id as number | null, label: name }))}
            />
          )}
          <FormDate form={form} name="date" required />
        </>
      )}
    </FormSheet>
  );
}
