import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleDotDashed from "lucide-react-native/icons/circle-dot-dashed";
import Clock from "lucide-react-native/icons/clock";
import Hourglass from "lucide-react-native/icons/hourglass";
import { memo } from "react";
import { useTranslations } from "use-intl";
import type { AdminIncident } from "@/contract/admin";
import { openScreen } from "@/erp/framework/open";
import { addressOf, SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useElapsed } from "@/ui/useElapsed";
import { TeamPill, useTeamStatus } from "../statuses";
import { TileLine, TileRow } from "../TileRow";

const ICONS = { new: CircleDotDashed, in_progress: Clock, waiting_customer: Hourglass, resolved: CircleCheck };

export const IncidentRow = memo(function IncidentRow({ incident }: { incident: AdminIncident }) {
  const { id, reference, title, space, impact, status, unread, lastMessageAt, handledBy } = incident;
  const t = useTranslations("incidents");
  const impactOf = useTeamStatus("impact");
  const statusOf = useTeamStatus("incident");
  const when = useElapsed()(lastMessageAt);
  const ink = unread ? colors.crimson : status === "resolved" ? colors.success : colors.primary;
  const follower = handledBy && t("admin.handledBy", { name: handledBy });
  const states = [impactOf(impact).label, statusOf(status).label, unread && t("admin.awaiting")];
  return (
    <TileRow
      icon={ICONS[status] ?? ICONS.new}
      ink={ink}
      title={title}
      label={say(title, reference, addressOf(space.subdomain), ...states, follower, when)}
      onPress={() => openScreen(`/admin/incidents/${id}`)}
    >
      <T variant="caption" color={unread ? colors.crimsonInk : colors.mutedForeground}>
        {dots(reference, when)}
      </T>
      <SpaceAddress subdomain={space.subdomain} />
      <TileLine>
        <TeamPill of="impact" state={impact} />
        <TeamPill of="incident" state={status} />
        {follower && (
          <T variant="caption" color={colors.mutedForeground}>
            {follower}
          </T>
        )}
      </TileLine>
    </TileRow>
  );
});
