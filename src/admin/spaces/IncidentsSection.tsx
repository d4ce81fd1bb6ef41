import LifeBuoy from "lucide-react-native/icons/life-buoy";
import { useTranslations } from "use-intl";
import type { SpaceIncident } from "@/contract/admin";
import { openScreen } from "@/erp/framework/open";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { dots } from "@/ui/say";
import { useTeamStatus } from "../statuses";

export function IncidentsSection({ incidents }: { incidents: SpaceIncident[] }) {
  const t = useTranslations("erp.admin.space");
  const awaiting = useTranslations("incidents.admin")("awaiting");
  const statusOf = useTeamStatus("incident");
  const impactOf = useTeamStatus("impact");
  if (!incidents.length) return null;
  return (
    <Section title={t("incidents", { count: incidents.length })}>
      <ListGroup>
        {incidents.map(({ id, title, reference, impact, status, unread }) => (
          <ListRow
            key={id}
            icon={LifeBuoy}
            iconTone={unread ? "attention" : "brand"}
            title={title}
            titleLines={2}
            subtitle={dots(statusOf(status).label, unread && awaiting)}
            meta={reference}
            pill={impactOf(impact).label}
            pillTone={impactOf(impact).tone}
            onPress={() => openScreen(`/admin/incidents/${id}`)}
          />
        ))}
      </ListGroup>
    </Section>
  );
}
