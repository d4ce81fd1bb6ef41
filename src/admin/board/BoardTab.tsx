import BellOff from "lucide-react-native/icons/bell-off";
import { useFormatter, useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework/open";
import { ListFallback } from "@/erp/framework/states";
import { usePullRefresh } from "@/offline/reads";
import { useAdminCounters } from "@/plateforme/teamCounters";
import { TeamTab } from "@/shell/TeamTab";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { useNow } from "@/ui/useNow";
import { useAdminIncidents, useAdminNotifications } from "../reads";
import { AlertRow } from "./AlertRow";
import { Counters } from "./Counters";
import { LiveRow, liveKey } from "./LiveRow";
import { TeamBell } from "./TeamBell";

const SHOWN = 5;
const HOUR = 3_600_000; // milliseconds

/** The console's first tab: what waits for the team, what runs, what happened last. */
export function BoardTab() {
  const t = useTranslations("erp.admin.board");
  const notifications = useTranslations("admin.notifications");
  const format = useFormatter();
  const now = useNow(HOUR);
  const counters = useAdminCounters();
  const incidents = useAdminIncidents("todo");
  const alerts = useAdminNotifications();
  const pull = usePullRefresh(() => Promise.all([counters.refetch(), incidents.query.refetch(), alerts.refetch()]));
  const { items = [], live = [], unread = 0 } = alerts.data ?? {};
  const seeAll = { label: t("allAlerts"), onPress: () => openScreen("/admin/notifications") };
  return (
    <TeamTab
      right={<TeamBell />}
      eyebrow={format.dateTime(now, { dateStyle: "full" })}
      title={t("title")}
      lead={t("lead")}
      {...pull}
    >
      <Section title={t("now")}>
        <Counters query={counters} counts={incidents.counts} />
      </Section>
      {live.length > 0 && (
        <Section title={notifications("live")}>
          <ListGroup>
            {live.slice(0, SHOWN).map((item) => (
              <LiveRow key={liveKey(item)} item={item} />
            ))}
          </ListGroup>
        </Section>
      )}
      <Section title={t("alerts")} action={items.length ? seeAll : undefined}>
        {items.length > 0 ? (
          <ListGroup>
            {items.slice(0, SHOWN).map((alert, index) => (
              <AlertRow key={alert.kind + alert.id} alert={alert} fresh={index < unread} />
            ))}
          </ListGroup>
        ) : (
          <ListFallback query={alerts} rows={3} empty={{ icon: BellOff, title: notifications("empty") }} />
        )}
      </Section>
    </TeamTab>
  );
}
