import { useLocalSearchParams } from "expo-router";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { type AgendaEventDetail, agendaEventCreateSchema, type Person } from "@/contract/agenda";
import { realDay } from "@/contract/fields";
import { timeOf, todayIso } from "@/core/dates";
import { type Form, FormChoice, FormDate, FormPeople, FormScreen, FormText } from "@/erp/framework";
import { TimeField } from "@/ui/TimeField";
import { spacing } from "@/ui/theme";
import { useEvent } from "./data";

type Values = {
  name: string;
  date: string | null;
  allDay: boolean;
  startTime: string;
  endTime: string;
  endDate: string | null;
  location: string;
  attendeeIds: Person[];
  description: string;
};

const LATEST = 22; // the hour of the latest proposal
/** The next full hour, and one hour long. */
function proposedTimes() {
  const hour = Math.min(LATEST, Number(timeOf(Date.now()).slice(0, 2)) + 1);
  const at = (one: number) => `${String(one).padStart(2, "0")}:00`;
  return { startTime: at(hour), endTime: at(hour + 1) };
}

export function bodyOf({ date, startTime, endTime, endDate, attendeeIds, ...values }: Values) {
  return {
    ...values,
    date: date ?? undefined,
    ...(values.allDay ? { endDate: endDate ?? undefined } : { startTime, endTime }),
    attendeeIds: attendeeIds.map(({ partnerId }) => partnerId),
  };
}

export function NewEventScreen() {
  const t = useTranslations("erp.agenda.form");
  const { date = "" } = useLocalSearchParams<{ date?: string }>();
  const record = useEvent();
  return (
    <FormScreen<Values, AgendaEventDetail>
      record={record}
      texts="erp.agenda.form"
      title={t("title")}
      saveLabel={t("submit")}
      needsNetworkLabel={t("offline")}
      schema={agendaEventCreateSchema}
      network={() => "required"}
      initial={() => ({
        name: "",
        date: realDay.safeParse(date).success ? date : todayIso(),
        allDay: false,
        ...proposedTimes(),
        endDate: null,
        location: "",
        attendeeIds: [],
        description: "",
      })}
      body={bodyOf}
      label={({ name }) => name}
      errorText={(path) =>
        path === "name" ? t("nameRequired") : path.startsWith("end") ? t("endBeforeStart") : undefined
      }
      savedMessage={({ name }) => t("created", { name })}
      savedBefore={({ name }) => t("created", { name: name.trim() })}
    >
      {(form) => <EventFields form={form} />}
    </FormScreen>
  );
}

function EventFields({ form }: { form: Form<Values> }) {
  const t = useTranslations("erp.agenda.form");
  const { allDay, date, startTime, endTime } = form.values;
  return (
    <>
      <FormText form={form} name="name" required />
      <FormDate form={form} name="date" text={allDay ? "firstDay" : "day"} min="today" required />
      <FormChoice
        form={form}
        name="allDay"
        text="duration"
        chips
        options={[
          { value: false, label: t("timed") },
          { value: true, label: t("allDay") },
        ]}
      />
      {allDay ? (
        <FormDate form={form} name="endDate" text="lastDay" min={date ?? undefined} />
      ) : (
        <View {...form.anchor("endTime")} style={styles.times}>
          <View style={styles.time}>
            <TimeField label={t("start")} value={startTime} onChange={(time) => form.set("startTime", time)} />
          </View>
          <View style={styles.time}>
            <TimeField
              label={t("end")}
              value={endTime}
              onChange={(time) => form.set("endTime", time)}
              error={endTime > startTime ? undefined : t("endBeforeStart")}
            />
          </View>
        </View>
      )}
      <FormText form={form} name="location" />
      <FormPeople form={form} name="attendeeIds" text="attendees" source="agenda" />
      <FormText form={form} name="description" kind="long" />
    </>
  );
}

const styles = StyleSheet.create({ times: { flexDirection: "row", gap: spacing.md }, time: { flex: 1 } });
