import { memo } from "react";
import type { AccueilActivity } from "@/contract/accueil";
import { activityIcon, useDueText } from "@/erp/framework/activities";
import { ERP_DOMAINS } from "@/shell/domains/manifests";
import { domainForApp, domainIcon } from "@/shell/domains/registry";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { ActivityCell } from "./ActivityCell";

type ActivityLineProps = {
  activity: AccueilActivity;
  today: string;
  onOpen: (activity: AccueilActivity) => void;
  onDone: (activity: AccueilActivity) => void;
};

/** An activity in the Activities tab. */
export const ActivityLine = memo(function ActivityLine({ activity, today, onOpen, onDone }: ActivityLineProps) {
  const dueText = useDueText();
  const { id, title, kind, app, record, type, deadline } = activity;
  const domain = app && domainForApp(app, ERP_DOMAINS);
  const detail = dots(record.name, type);
  const due = dueText(deadline, today);
  return (
    <ActivityCell
      id={id}
      icon={domain ? domainIcon(domain) : activityIcon(kind)}
      tile={40}
      title={title}
      detail={detail}
      said={say(title, detail, due)}
      onOpen={() => onOpen(activity)}
      onDone={() => onDone(activity)}
    >
      <T variant="caption" color={deadline < today ? colors.crimson : colors.mutedForeground}>
        {due}
      </T>
    </ActivityCell>
  );
});
