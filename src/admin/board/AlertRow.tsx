import type { Href } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import MessageSquare from "lucide-react-native/icons/message-square";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { memo } from "react";
import { useTranslations } from "use-intl";
import { type AlertKind, FAILURE_NOTIFICATIONS, type TeamAlert } from "@/contract/admin";
import { openScreen } from "@/erp/framework/open";
import type { Icon } from "@/ui/icon";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useElapsed } from "@/ui/useElapsed";
import { TileLine, TileRow } from "../TileRow";
import { useAlertText } from "./useAlertText";

export function alertRoute({ kind, id, space, incident }: TeamAlert): Href | null {
  if (incident) return `/admin/incidents/${incident.id}`;
  if (kind === "request_new") return `/admin/demandes/${id}`;
  if (!space) return null;
  return kind === "apps_requested" ? `/admin/espaces/${space.id}/demandes/${id}` : `/admin/espaces/${space.id}`;
}

function iconOf(kind: AlertKind): Icon {
  if (kind.startsWith("incident_")) return LifeBuoy;
  if (kind.startsWith("modules_")) return RefreshCw;
  if (kind.startsWith("app")) return LayoutGrid;
  return kind === "request_new" ? MessageSquare : Building2;
}

/** Something that happened on the platform. `fresh`: this member hadn't seen it. */
export const AlertRow = memo(function AlertRow({ alert, fresh }: { alert: TeamAlert; fresh: boolean }) {
  const t = useTranslations("admin.notifications");
  const elapsed = useElapsed();
  const { kind, at, open } = alert;
  const { title, detail } = useAlertText()(alert);
  const route = alertRoute(alert);
  const when = elapsed(at);
  const news = open ? t("toHandle") : fresh && t("new");
  return (
    <TileRow
      icon={iconOf(kind)}
      ink={FAILURE_NOTIFICATIONS.includes(kind) ? colors.crimson : colors.primary}
      title={title}
      detail={detail}
      label={say(title, detail, when, news)}
      onPress={route ? () => openScreen(route) : undefined}
    >
      <TileLine>
        {news && <StatusPill label={news} tone={open ? "attention" : "info"} size="sm" dot={false} />}
        <T variant="caption" color={colors.mutedForeground}>
          {when}
        </T>
      </TileLine>
    </TileRow>
  );
});
