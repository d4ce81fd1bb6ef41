import CalendarPlus from "lucide-react-native/icons/calendar-plus";
import Send from "lucide-react-native/icons/send";
import { useTranslations } from "use-intl";
import { type AllocationRecord, leaveAllocationRequestSchema } from "@/contract/conges";
import type { Named } from "@/contract/fields";
import {
  type Form,
  FormChoice,
  FormNumber,
  FormScreen,
  FormText,
  filled,
  StateScreen,
  useTeamFormat,
} from "@/erp/framework";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useAllocation, useLeaveSummary } from "./data";

type Values = { typeId: number | null; days: number | null; description: string };

/** Asks for more days of one kind. */
export function AllocationNewScreen() {
  const t = useTranslations("erp.conges.allocationNew");
  const conges = useTranslations("erp.conges");
  const shared = useTranslations("erp.employes.shared");
  const { days } = useTeamFormat();
  const record = useAllocation();
  const summary = useLeaveSummary(record.space);
  if (!summary.data) return <StateScreen query={summary} label={t("label")} rows={3} />;

  const { employee, allocationTypes } = summary.data;
  if (!employee || !allocationTypes.length) {
    const texts = employee
      ? { title: t("noTypesTitle"), body: t("noTypes") }
      : { title: conges("home.noEmployeeTitle"), body: shared("noEmployee") };
    return <StateScreen label={t("label")} closed={{ icon: CalendarPlus, ...texts }} />;
  }
  return (
    <FormScreen<Values, AllocationRecord>
      record={{ ...record, screen: undefined }} // it shows in the list
      texts="erp.conges.allocationNew"
      title={t("title")}
      eyebrow={conges("title")}
      saveLabel={t("submit")}
      saveIcon={Send}
      schema={leaveAllocationRequestSchema}
      network={() => "required"}
      needsNetworkLabel={shared("onlineOnly")}
      initial={() => ({ typeId: null, days: 1, description: "" })}
      body={filled}
      blocked={({ typeId }) => typeId === null}
      label={() => t("label")}
      savedMessage={(made) => t(made.state === "validate" ? "sentApproved" : "sent", { days: days(made.days) })}
    >
      {(form) => <AllocationFields form={form} types={allocationTypes} />}
    </FormScreen>
  );
}

function AllocationFields({ form, types }: { form: Form<Values>; types: Named[] }) {
  const t = useTranslations("erp.conges.allocationNew");
  const { days } = useTeamFormat();
  return (
    <>
      <FormChoice
        form={form}
        name="typeId"
        text="type"
        required
        options={types.map(({ id, name }) => ({ value: id as number | null, label: name }))}
      />
      <FormNumber
        form={form}
        name="days"
        hint={form.values.days === null ? "" : days(form.values.days)}
        min={0.5}
        max={365}
        step={0.5}
        decimals={1}
        unit={t("daysUnit")}
        required
      />
      <FormText form={form} name="description" text="reason" kind="long" />
      <T variant="small" color={colors.mutedForeground}>
        {t("hint")}
      </T>
    </>
  );
}
