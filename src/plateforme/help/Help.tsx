import BookOpen from "lucide-react-native/icons/book-open";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import MessageSquarePlus from "lucide-react-native/icons/message-square-plus";
import Smartphone from "lucide-react-native/icons/smartphone";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useCurrentSpace } from "@/core/auth";
import { openScreen } from "@/erp/framework/open";
import { openWebsite } from "@/plateforme/website";
import { Card } from "@/ui/Card";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";

/** The ways to get help from the platform's team. */
export function Help() {
  const t = useTranslations("erp.plateforme.help");
  const { space } = useCurrentSpace();
  const report = () => openScreen({ pathname: "/incidents/nouveau", params: space ? { espace: space.id } : {} });
  return (
    <Screen back eyebrow={t("eyebrow")} title={t("title")} lead={t("lead")}>
      <Section title={t("problem")}>
        <ListGroup>
          <ListRow
            icon={LifeBuoy}
            iconTone="attention"
            title={t("report")}
            subtitle={t("reportHint")}
            onPress={report}
          />
          <ListRow
            icon={LifeBuoy}
            title={t("incidents")}
            subtitle={t("incidentsHint")}
            onPress={() => openScreen("/incidents")}
          />
        </ListGroup>
      </Section>
      <Section title={t("more")}>
        <ListGroup>
          <ListRow
            icon={MessageSquarePlus}
            title={t("specific")}
            subtitle={t("specificHint")}
            onPress={() => openScreen("/plateforme/demande")}
          />
          <ListRow
            icon={LayoutGrid}
            title={t("catalog")}
            subtitle={t("catalogHint")}
            onPress={() => openScreen("/catalogue")}
          />
          <ListRow
            icon={BookOpen}
            title={t("docs")}
            subtitle={t("docsHint")}
            onPress={() => openWebsite("/documentation")}
          />
        </ListGroup>
      </Section>
      <Section title={t("employees")}>
        <Card>
          <View style={styles.head}>
            <Smartphone size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
            <T variant="smallStrong" style={styles.text}>
              {t("employeesTitle")}
            </T>
          </View>
          <T variant="small">{t("employeesBody")}</T>
          <T variant="caption" color={colors.mutedForeground}>
            {t("employeesNote")}
          </T>
        </Card>
      </Section>
    </Screen>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  text: { flex: 1 },
});
