/*
 * Lists the dashboards of one space as rows to press. The space comes from the route, the query
 * reads which apps have a dashboard there, and the registry gives each app its icon and text key.
 * A press opens that app's dashboard in the same space. ListFallback stands in whenever there is
 * no row to show, be it for want of data or because the answer is an empty list.
 */
import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import LayoutDashboard from "lucide-react-native/icons/layout-dashboard";
import { useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework/open";
import { ListFallback } from "@/erp/framework/states";
import { usePullRefresh } from "@/offline/reads";
import { dashboardIcon, dashboardLabelKey } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { dashboardsRead } from "@/shell/home/data";
import { dashboardHref } from "@/shell/home/links";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";

/** The dashboards that one's rights in the space open. */
export function DashboardsScreen() {
  const t = useTranslations("erp.accueil.dashboard");
  const label = useLabel();
  const { space = "" } = useLocalSearchParams<{ space: string }>();
  const query = useQuery(dashboardsRead(space));
  // Spread onto Screen below, so that pulling the page runs this query again.
  const pull = usePullRefresh(query.refetch);
  const empty = { icon: LayoutDashboard, title: t("none"), body: t("noneBody") };
  return (
    <Screen back title={t("indexTitle")} lead={t("indexLead")} {...pull}>
      <OfflineBanner readOnly />
      {query.data?.length ? (
        <ListGroup>
          {query.data.map(({ app }) => (
            <ListRow
              key={app}
              icon={dashboardIcon(app)}
              title={label(dashboardLabelKey(app))}
              onPress={() => openScreen(dashboardHref(space, app))}
            />
          ))}
        </ListGroup>
      ) : (
        <ListFallback query={query} rows={6} empty={empty} />
      )}
    </Screen>
  );
}
