import UserX from "lucide-react-native/icons/user-x";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import { type RecruitmentApplicant, recruitmentRefuseSchema } from "@/contract/recrutement";
import {
  type ErpRecord,
  FormField,
  FormSheet,
  QueryState,
  readNow,
  type SheetState,
  useLookupAll,
  type Verbs,
} from "@/erp/framework";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";

type Reason = { reasonId: number | null };
type RefuseSheetProps = {
  sheet: SheetState;
  record: ErpRecord<RecruitmentApplicant>;
  name: string;
  verbs: Verbs<RecruitmentApplicant>;
};

export function RefuseSheet({ sheet, record, name, verbs }: RefuseSheetProps) {
  const t = useTranslations("erp.recrutement.refuse");
  const query = useLookupAll(record.space, { kind: "refuse-reason" }, sheet.visible);
  const reasons = query.data?.items;
  return (
    <FormSheet<Reason, object>
      sheet={sheet}
      texts="erp.recrutement.refuse"
      title={t("title", { name })}
      description={t("description", { name })}
      submitLabel={() => t("confirm")}
      icon={UserX}
      tone="danger"
      schema={recruitmentRefuseSchema}
      initial={() => ({ reasonId: null })}
      blocked={() => !reasons?.length}
      errorText={() => t("needReason")}
      send={(body) =>
        verbs.run({
          key: "refuse",
          body,
          wasApplied: async () => (await readNow(record)).status === "refused",
          done: t("done", { name }),
          throws: true,
        })
      }
    >
      {(form, { reasonId }) =>
        reasons?.length ? (
          <FormField form={form} name="reasonId" text="reason" required>
            <View role="radiogroup" aria-label={t("reason")}>
              <ListGroup inset={16}>
                {reasons.map(({ id, label }) => (
                  <ListRow
                    key={id}
                    title={label}
                    titleLines={2}
                    accessibilityRole="radio"
                    selected={id === reasonId}
                    disabled={form.submitting}
                    onPress={() => form.set("reasonId", id)}
                  />
                ))}
              </ListGroup>
            </View>
          </FormField>
        ) : reasons ? (
          <T color={colors.mutedForeground}>{t("noReasons")}</T>
        ) : (
          <QueryState query={query} rows={3} avatar={false} />
        )
      }
    </FormSheet>
  );
}
