import LifeBuoy from "lucide-react-native/icons/life-buoy";
import { useTranslations } from "use-intl";
import type { Space } from "@/contract/spaces";
import { openScreen } from "@/erp/framework/open";
import { QueryState } from "@/erp/framework/states";
import { IncidentRow } from "@/plateforme/incidents/IncidentRow";
import { useIncidents } from "@/plateforme/reads";
import { openInTab } from "@/shell/navigation/tabs";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";

const SHOWN = 3;

export function IncidentsSection({ space: { id } }: { space: Space }) {
  const t = useTranslations("incidents");
  const seeAll = useTranslations("erp.plateforme.space")("seeAll");
  const query = useIncidents();
  const incidents = (query.data ?? []).filter(({ space }) => space.id === id);
  const all = { label: seeAll, onPress: () => openInTab("compte", { pathname: "/incidents", params: { espace: id } }) };
  return (
    <Section title={t("mine.listLabel")} action={incidents.length > SHOWN ? all : undefined}>
      <QueryState query={query} rows={2} avatar={false} />
      {incidents.length > 0 && (
        <ListGroup inset={64}>
          {incidents.slice(0, SHOWN).map((incident) => (
            <IncidentRow key={incident.id} incident={incident} showSpace={false} />
          ))}
        </ListGroup>
      )}
      {query.data && !incidents.length && (
        <T variant="small" color={colors.mutedForeground}>
          {t("admin.emptySpace")}
        </T>
      )}
      <Button
        label={t("report.button")}
        icon={LifeBuoy}
        variant="neutral"
        size="md"
        onPress={() => openScreen({ pathname: "/incidents/nouveau", params: { espace: id } })}
      />
    </Section>
  );
}
