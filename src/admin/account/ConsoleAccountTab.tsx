import { openBrowserAsync } from "expo-web-browser";
import BookMarked from "lucide-react-native/icons/book-marked";
import ScrollText from "lucide-react-native/icons/scroll-text";
import Tags from "lucide-react-native/icons/tags";
import { useTranslations } from "use-intl";
import { config } from "@/core/config";
import { adresseSiteDepuisApp } from "@/core/links/rules";
import { OnboardingReplayRow } from "@/plateforme/presentation/OnboardingReplayRow";
import { TeamAccountTab } from "@/shell/account/TeamAccountTab";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";

const PAGES = [
  { key: "referential", path: "/admin/referentiel", icon: BookMarked },
  { key: "catalog", path: "/admin/activites", icon: Tags },
  { key: "journal", path: "/admin/journal", icon: ScrollText },
] as const;
const BROWSER = {
  toolbarColor: colors.card,
  controlsColor: colors.primary,
  enableBarCollapsing: true,
  showTitle: true,
};

/** The console's Account tab, with the pages that only the web back office has. */
export function ConsoleAccountTab() {
  const t = useTranslations("erp.admin.more");
  const open = (path: string) =>
    void openBrowserAsync(adresseSiteDepuisApp(config.webUrl, path), BROWSER).catch(() =>
      toast.show({ message: t("openFailed"), tone: "danger" }),
    );
  return (
    <TeamAccountTab>
      <Section title={t("title")} description={t("lead")}>
        <ListGroup>
          {PAGES.map(({ key, path, icon }) => (
            <ListRow
              key={key}
              icon={icon}
              title={t(`${key}.title`)}
              subtitle={t(`${key}.hint`)}
              subtitleLines={0}
              accessibilityRole="link"
              accessibilityHint={t("opensBrowser")}
              onPress={() => open(path)}
            />
          ))}
        </ListGroup>
      </Section>
      <OnboardingReplayRow />
    </TeamAccountTab>
  );
}
