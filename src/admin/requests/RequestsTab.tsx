import type { Href } from "expo-router";
import Inbox from "lucide-react-native/icons/inbox";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import MessageSquare from "lucide-react-native/icons/message-square";
import { memo } from "react";
import { useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework/open";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { ConsoleList } from "../ConsoleList";
import { useAdminNotifications, useAdminRequests } from "../reads";
import { TileLine, TileRow } from "../TileRow";
import { useRoutedChoice } from "../useRoutedChoice";
import { type RequestListItem, useRequestRows } from "./useRequestRows";

const FILTERS = ["new", "in_progress", "done", "all"] as const;

/** What visitors and customers ask of the team. */
export function RequestsTab() {
  const t = useTranslations("erp.admin.requests");
  const none = useTranslations("admin.requests")("empty");
  const [filter, setFilter] = useRoutedChoice(FILTERS, "new");
  const requests = useAdminRequests();
  const alerts = useAdminNotifications();
  const rows = useRequestRows(requests.data?.items, alerts.data?.items);
  const shownIn = (name: string) => rows.filter(({ stage }) => name === "all" || stage === name);
  const refresh = () => Promise.all([requests.refetch(), alerts.refetch()]);
  const unanswered = [requests, alerts].filter(({ data }) => !data); // the list isn't whole without both
  const query = unanswered.find(({ error }) => error) ?? unanswered[0] ?? requests;
  return (
    <ConsoleList
      title={t("title")}
      lead={t("lead")}
      list={{ items: shownIn(filter), refresh }}
      query={{ ...query, refetch: refresh }}
      empty={
        filter === "new" ? { icon: Inbox, title: t("emptyNew"), body: t("emptyNewBody") } : { icon: Inbox, title: none }
      }
      filters={{
        label: t("filtersLabel"),
        value: filter,
        onChange: setFilter,
        options: FILTERS.map((value) => ({ value, label: t(`filters.${value}`), count: shownIn(value).length })),
      }}
    >
      {(row) => <RequestRow row={row} />}
    </ConsoleList>
  );
}

const RequestRow = memo(function RequestRow({ row }: { row: RequestListItem }) {
  const { kind, href, title, detail, reference, date, pill, pillTone } = row;
  return (
    <TileRow
      icon={kind === "dm" ? LayoutGrid : MessageSquare}
      title={title}
      detail={detail}
      label={say(title, detail, reference, date, pill)}
      onPress={() => openScreen(href as Href)}
    >
      <TileLine>
        <StatusPill label={pill} tone={pillTone} size="sm" dot={false} />
        <T variant="monoSmall" color={colors.mutedForeground}>
          {reference}
        </T>
        <T variant="caption" color={colors.mutedForeground}>
          {date}
        </T>
      </TileLine>
    </TileRow>
  );
});
