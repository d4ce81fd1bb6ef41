import { router, useLocalSearchParams } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { leaveScreen } from "@/erp/framework/open";
import { QueryState } from "@/erp/framework/states";
import { usePullRefresh } from "@/offline/reads";
import { SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { spacing } from "@/ui/theme";
import { useAdminSpace } from "../reads";
import { TeamPill } from "../statuses";
import { useCatalogNames } from "../useCatalogNames";
import { AppRequestsSection } from "./AppRequestsSection";
import { AppsSection } from "./AppsSection";
import { DetailsSection } from "./DetailsSection";
import { IncidentsSection } from "./IncidentsSection";
import { JournalSection } from "./JournalSection";
import { MonthlySlip } from "./MonthlySlip";
import { BusyNote, Preparation } from "./Progress";
import { RunsSection } from "./RunsSection";
import { SpaceActions } from "./SpaceActions";

const LIST = "/admin/espaces";

/** One customer's space, as the team sees it and acts on it. */
export function TeamSpace() {
  const { id = "" } = useLocalSearchParams<{ id: string }>();
  const t = useTranslations("erp.admin.space");
  const { solutionName } = useCatalogNames();
  const query = useAdminSpace(id);
  const pull = usePullRefresh(query.refetch);
  const space = query.data;
  const action = { label: t("back"), onPress: () => router.replace(LIST) };
  return (
    <Screen
      back={() => leaveScreen(LIST)}
      eyebrow={space && solutionName(space.solution)}
      title={space?.companyName ?? t("label")}
      headerAccessory={
        space && (
          <View style={styles.standing}>
            <TeamPill of="space" state={space.status} size="md" />
            <SpaceAddress subdomain={space.subdomain} size="md" />
          </View>
        )
      }
      {...pull}
    >
      <OfflineBanner readOnly />
      {space ? (
        <SpaceBody space={space} />
      ) : (
        <QueryState query={query} rows={5} missing={{ icon: Building2, title: t("notFound"), action }} />
      )}
    </Screen>
  );
}

function SpaceBody({ space }: { space: AdminSpace }) {
  return (
    <>
      {(space.status === "provisioning" || space.status === "failed") && <Preparation space={space} />}
      <BusyNote space={space} />
      <SpaceActions space={space} />
      <AppRequestsSection space={space} />
      <AppsSection space={space} />
      <MonthlySlip space={space} />
      <DetailsSection space={space} />
      <IncidentsSection incidents={space.incidents} />
      <RunsSection runs={space.runs} />
      <JournalSection events={space.events} />
    </>
  );
}

const styles = StyleSheet.create({ standing: { gap: spacing.sm, paddingTop: spacing.xs } });
