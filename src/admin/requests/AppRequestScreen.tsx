import { router, useLocalSearchParams } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import Inbox from "lucide-react-native/icons/inbox";
import { useTranslations } from "use-intl";
import { leaveScreen, openScreen } from "@/erp/framework/open";
import { QueryState } from "@/erp/framework/states";
import { usePullRefresh } from "@/offline/reads";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { EmptyState } from "@/ui/EmptyState";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { useAdminSpace } from "../reads";
import { AppRequestSlip } from "./AppRequestSlip";
import { Decision } from "./Decision";

const LIST = "/admin/demandes";

/** A customer's request for more apps, to grant or to refuse. */
export function AppRequestScreen() {
  const { id = "", requestId = "" } = useLocalSearchParams<{ id: string; requestId: string }>();
  const t = useTranslations("erp.admin.appRequest");
  const query = useAdminSpace(id);
  const pull = usePullRefresh(query.refetch);
  const space = query.data;
  const request = space?.appRequests.find((one) => one.id === requestId);
  const back = { label: t("back"), onPress: () => router.replace(LIST) };
  return (
    <Screen
      back={() => leaveScreen(LIST)}
      label={request?.reference ?? t("label")}
      footer={space && request && <Decision space={space} request={request} />}
      {...pull}
    >
      <QueryState query={query} avatar={false} />
      {space && !request && <EmptyState icon={Inbox} title={t("notFound")} action={back} />}
      {space && request && (
        <>
          <AppRequestSlip space={space} request={request} />
          <ListGroup>
            <ListRow
              icon={Building2}
              title={space.companyName}
              subtitle={t("openSpace")}
              meta={addressOf(space.subdomain)}
              onPress={() => openScreen(`/admin/espaces/${space.id}`)}
            />
          </ListGroup>
        </>
      )}
    </Screen>
  );
}
