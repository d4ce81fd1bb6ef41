import Clock from "lucide-react-native/icons/clock";
import MapPin from "lucide-react-native/icons/map-pin";
import UserRound from "lucide-react-native/icons/user-round";
import Video from "lucide-react-native/icons/video";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AgendaAnswer, AgendaEventDetail } from "@/contract/agenda";
import { capital } from "@/core/capital";
import { daysBetween, timeOf, useDates } from "@/core/dates";
import { openPage, patch, RecordScreen, RowGroup, StateScreen, useVerbs } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { Card } from "@/ui/Card";
import { Chip } from "@/ui/Chip";
import { FieldFrame } from "@/ui/FieldFrame";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { ANSWER_TONES, useEvent } from "./data";

export function EventScreen() {
  const t = useTranslations("erp.agenda");
  const dates = useDates();
  const record = useEvent();
  const event = record.data;
  if (!event) return <StateScreen record={record} label={t("detail.label")} avatar={false} />;

  const { name, startDate, location, organizer, videoUrl, mine, attendees, description } = event;
  return (
    <RecordScreen record={record} eyebrow={capital(dates.longDay(startDate))} title={name} chatter={false}>
      <When event={event} />
      <RowGroup>
        {location && <ListRow icon={MapPin} title={location} titleLines={0} subtitle={t("detail.location")} />}
        {organizer && <ListRow icon={UserRound} title={organizer} titleLines={0} subtitle={t("detail.organizer")} />}
        {videoUrl && (
          <ListRow
            icon={Video}
            title={t("detail.video")}
            titleLines={2}
            meta={videoUrl.replace(/^https?:\/\//i, "")}
            accessibilityRole="link"
            onPress={() => openPage(videoUrl)}
          />
        )}
      </RowGroup>
      {mine && <OwnAnswer record={record} event={event} />}
      <Section title={t("detail.attendeesTitle", { count: attendees.length })}>
        <ListGroup>
          {attendees.map((one) => (
            <ListRow
              key={one.partnerId}
              avatar={one.name}
              title={one.name}
              subtitle={one.organizer ? t("detail.organizer") : undefined}
              pill={t(`attendeeAnswers.${one.answer}`)}
              pillTone={ANSWER_TONES[one.answer]}
            />
          ))}
        </ListGroup>
      </Section>
      {!!description && (
        <Section title={t("detail.description")}>
          <Card>
            <T selectable>{description}</T>
          </Card>
        </Section>
      )}
    </RecordScreen>
  );
}

function When({ event }: { event: AgendaEventDetail }) {
  const t = useTranslations("erp.agenda");
  const dates = useDates();
  const { allDay, start, stop, startDate, stopDate } = event;
  const minutes = Math.round((Date.parse(stop) - Date.parse(start)) / 60_000);
  const [h, m] = [Math.floor(minutes / 60), minutes % 60];
  const days = { from: capital(dates.longDay(startDate)), to: capital(dates.longDay(stopDate)) };
  const whole = daysBetween(startDate, stopDate) > 0 ? t("detail.allDays", days) : t("allDay");
  return (
    <ListGroup>
      <ListRow
        icon={Clock}
        title={allDay ? whole : `${timeOf(start)} – ${timeOf(stop)}`}
        titleLines={0}
        subtitle={allDay ? undefined : h ? t("detail.hours", { h, m }) : t("detail.minutes", { m })}
      />
    </ListGroup>
  );
}

const CHOICES = ["accepted", "tentative", "declined"] as const;

function OwnAnswer({ record, event }: { record: ReturnType<typeof useEvent>; event: AgendaEventDetail }) {
  const t = useTranslations("erp.agenda.detail");
  const { online } = useConnectivity();
  const verbs = useVerbs(record);
  const give = (answer: Exclude<AgendaAnswer, "needsAction">) => {
    if (answer === event.myAnswer || verbs.running) return;
    if (!online) return toast.show({ message: t("offline"), tone: "danger" });
    void verbs.run({
      key: "answer",
      body: { answer },
      patch: [patch<AgendaEventDetail>(record.key, (held) => ({ ...held, myAnswer: answer }))],
      done: t(`answered.${answer}`),
    });
  };
  return (
    <Card>
      <FieldFrame label={t("yourAnswer")} hint={online ? undefined : t("offline")}>
        <View role="radiogroup" aria-label={t("yourAnswer")} style={styles.choices}>
          {CHOICES.map((choice) => (
            <Chip
              key={choice}
              label={t(`choices.${choice}`)}
              selected={choice === event.myAnswer}
              onPress={() => give(choice)}
            />
          ))}
        </View>
      </FieldFrame>
    </Card>
  );
}

const styles = StyleSheet.create({ choices: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm } });
