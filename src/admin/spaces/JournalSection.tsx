import Building2 from "lucide-react-native/icons/building-2";
import CalendarCheck from "lucide-react-native/icons/calendar-check";
import CirclePause from "lucide-react-native/icons/circle-pause";
import CirclePlay from "lucide-react-native/icons/circle-play";
import Plus from "lucide-react-native/icons/plus";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import { memo, useState } from "react";
import { useFormatter, useTranslations } from "use-intl";
import { type AlertKind, FAILURE_NOTIFICATIONS, type SpaceEvent } from "@/contract/admin";
import type { Icon } from "@/ui/icon";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { useEventText } from "./useEventText";

const SHOWN = 6;
const ICONS: Record<string, Icon> = {
  requested: Plus,
  active: CalendarCheck,
  suspended: CirclePause,
  resumed: CirclePlay,
  retried: RotateCw,
  modules_upgraded: RefreshCw,
  modules_upgrade_failed: RefreshCw,
};
const isFailure = (type: string) => type === "attempt_failed" || FAILURE_NOTIFICATIONS.includes(type as AlertKind);

/** Everything that happened on the space, the latest first. */
export function JournalSection({ events }: { events: SpaceEvent[] }) {
  const t = useTranslations("erp.admin.space");
  const title = useTranslations("admin.space")("journal");
  const [isWhole, setWhole] = useState(false);
  const label = isWhole ? t("journalLess") : t("journalAll", { count: String(events.length) });
  return (
    <Section title={title} action={events.length > SHOWN ? { label, onPress: () => setWhole(!isWhole) } : undefined}>
      <ListGroup>
        {events.slice(0, isWhole ? undefined : SHOWN).map((event) => (
          <EventRow key={event.id} event={event} />
        ))}
      </ListGroup>
    </Section>
  );
}

const EventRow = memo(function EventRow({ event }: { event: SpaceEvent }) {
  const format = useFormatter();
  const { title, detail } = useEventText()(event);
  return (
    <ListRow
      icon={ICONS[event.type] ?? Building2}
      iconTone={isFailure(event.type) ? "attention" : "neutral"}
      title={title}
      titleLines={2}
      subtitle={detail}
      subtitleLines={4}
      meta={format.dateTime(Date.parse(event.createdAt), { dateStyle: "medium", timeStyle: "short" })}
    />
  );
});
