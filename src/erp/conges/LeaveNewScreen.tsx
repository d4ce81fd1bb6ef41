import CalendarCheck from "lucide-react-native/icons/calendar-check";
import Send from "lucide-react-native/icons/send";
import Sunrise from "lucide-react-native/icons/sunrise";
import { useTranslations } from "use-intl";
import { type LeaveRecord, type LeaveSummary, type LeaveType, leaveRequestInputSchema } from "@/contract/conges";
import { todayIso, useDates } from "@/core/dates";
import {
  type Form,
  FormChoice,
  FormDate,
  FormScreen,
  FormSwitch,
  FormText,
  StateScreen,
  useTeamFormat,
} from "@/erp/framework";
import { Card } from "@/ui/Card";
import { ListGroup } from "@/ui/ListGroup";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useLeave, useLeaveSummary } from "./data";
import { type LeaveValues, leaveBody } from "./leaveValues";

export function LeaveNewScreen() {
  const t = useTranslations("erp.conges");
  const shared = useTranslations("erp.employes.shared");
  const { days } = useTeamFormat();
  const { dayMonth } = useDates();
  const record = useLeave();
  const summary = useLeaveSummary(record.space);
  if (!summary.data) return <StateScreen query={summary} label={t("new.label")} rows={3} />;
  if (!summary.data.employee) {
    const closed = { icon: CalendarCheck, title: t("home.noEmployeeTitle"), body: shared("noEmployee") };
    return <StateScreen label={t("new.label")} closed={closed} />;
  }
  const { types } = summary.data;
  return (
    <FormScreen<LeaveValues, LeaveRecord>
      record={{ ...record, screen: undefined }} // it shows in the list
      texts="erp.conges.new"
      title={t("new.title")}
      eyebrow={t("title")}
      saveLabel={t("new.submit")}
      saveIcon={Send}
      schema={leaveRequestInputSchema}
      network={() => "required"}
      needsNetworkLabel={shared("onlineOnly")}
      initial={() => ({
        typeId: null,
        dateFrom: todayIso(),
        dateTo: todayIso(),
        halfDay: false,
        period: "am",
        description: "",
      })}
      body={(values) => leaveBody(values, types)}
      blocked={({ typeId }) => typeId === null}
      label={({ dateFrom }) => dots(t("new.label"), dayMonth(dateFrom))}
      errorText={(_, code) => (code === "leave_dates_order" ? t("new.orderError") : undefined)}
      savedMessage={(leave) => t("new.sent", { duration: leave.durationLabel || days(leave.days) })}
    >
      {(form) => <LeaveFields form={form} types={types} />}
    </FormScreen>
  );
}

function LeaveFields({ form, types }: { form: Form<LeaveValues>; types: LeaveSummary["types"] }) {
  const t = useTranslations("erp.conges");
  const { days, hoursLong } = useTeamFormat();
  const { typeId, dateFrom, dateTo, halfDay } = form.values;
  const type = types.find(({ id }) => id === typeId);
  const isHalf = halfDay && !!type?.allowsHalfDay;
  const left = ({ balance }: LeaveType) => {
    if (!balance) return t("new.noAllocation");
    return t("new.available", { amount: (balance.unit === "hour" ? hoursLong : days)(balance.available) });
  };
  return (
    <>
      <FormChoice
        form={form}
        name="typeId"
        text="type"
        required
        options={types.map((one) => ({ value: one.id as number | null, label: one.name, description: left(one) }))}
      />
      {type?.allowsHalfDay && (
        <ListGroup>
          <FormSwitch form={form} name="halfDay" icon={Sunrise} />
        </ListGroup>
      )}
      <FormDate
        form={form}
        name="dateFrom"
        text={isHalf ? "day" : "from"}
        required
        onChange={(day) => {
          if (day && (!dateTo || dateTo < day)) form.set("dateTo", day);
        }}
      />
      {isHalf ? (
        <FormChoice
          form={form}
          name="period"
          chips
          options={[
            { value: "am", label: t("am") },
            { value: "pm", label: t("pm") },
          ]}
        />
      ) : (
        <FormDate form={form} name="dateTo" text="to" min={dateFrom ?? undefined} required />
      )}
      <FormText form={form} name="description" text="reason" kind="long" />
      {type && <Recap type={type} values={form.values} isHalf={isHalf} />}
    </>
  );
}

/** What will be asked for, in one look. */
function Recap({ type, values, isHalf }: { type: LeaveType; values: LeaveValues; isHalf: boolean }) {
  const t = useTranslations("erp.conges");
  const { longDay } = useDates();
  const { range } = useTeamFormat();
  const { dateFrom, dateTo, period } = values;
  if (!dateFrom) return null;
  return (
    <Card>
      <T variant="smallStrong">{type.name}</T>
      <T>
        {isHalf ? t("halfDayOf", { day: longDay(dateFrom), period: t(period) }) : range(dateFrom, dateTo ?? dateFrom)}
      </T>
      <T variant="caption" color={colors.mutedForeground}>
        {t("new.durationByOdoo")}
      </T>
    </Card>
  );
}
