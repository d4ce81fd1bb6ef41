import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { AccueilDashboard, DashboardKpi } from "@/contract/accueil";
import { openScreen } from "@/erp/framework/open";
import { dashboardHref } from "@/shell/home/links";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { DashboardAlerts } from "./DashboardAlerts";
import { DashboardSection } from "./DashboardSection";

type DashboardBodyProps = {
  dashboard: AccueilDashboard;
  at: number; // when it was fetched
  isFormer: boolean; // of the period chosen before
  space: string;
};

/** All that the platform says of an app, as it says it: nothing is computed here. */
export function DashboardBody({ dashboard, at, isFormer, space }: DashboardBodyProps) {
  const t = useTranslations("erp.accueil.dashboard");
  const format = useFormatter();
  const { kpis, alerts, sections } = dashboard;
  const date = format.dateTime(at, { weekday: "long", day: "numeric", month: "long", year: "numeric" });
  const time = format.dateTime(at, { hour: "2-digit", minute: "2-digit" });
  return (
    <View style={[styles.body, isFormer && styles.former]} aria-busy={isFormer}>
      {kpis.length > 0 && (
        <Section title={t("kpis")}>
          <KpiGrid>
            {kpis.map((kpi) => (
              <Figure key={kpi.label} kpi={kpi} />
            ))}
          </KpiGrid>
        </Section>
      )}
      <DashboardAlerts title={t("alerts")} alerts={alerts} />
      {sections.map((section) => (
        <DashboardSection
          key={`${section.type} ${section.key}`}
          section={section}
          onOpen={(app) => openScreen(dashboardHref(space, app))}
        />
      ))}
      <T variant="caption" color={colors.mutedForeground}>
        {t("computed", { date, time })}
      </T>
    </View>
  );
}

function Figure({ kpi: { label, value, unit, caption, delta, alert } }: { kpi: DashboardKpi }) {
  const t = useTranslations("erp.accueil.dashboard");
  return (
    <Kpi
      label={label}
      value={value}
      unit={unit || undefined}
      caption={caption || undefined}
      trend={delta?.trend}
      trendLabel={delta?.text}
      good={delta && delta.tone !== "neutral" ? delta.tone === "good" : undefined}
      pill={alert ? t("watch") : undefined}
    />
  );
}

const styles = StyleSheet.create({
  body: { gap: spacing.xl },
  former: { opacity: 0.5 },
});
