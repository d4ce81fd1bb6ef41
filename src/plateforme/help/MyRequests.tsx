import Inbox from "lucide-react-native/icons/inbox";
import MessageSquarePlus from "lucide-react-native/icons/message-square-plus";
import { useTranslations } from "use-intl";
import { RowList } from "@/erp/framework/list/RowList";
import { openScreen } from "@/erp/framework/open";
import { ListFallback } from "@/erp/framework/states";
import { useRefetchOnFocus } from "@/offline/reads";
import { PLATFORM_KEYS, useAppRequests, useOwnerSpaces } from "@/plateforme/reads";
import { Button } from "@/ui/Button";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { AppRequestRow } from "./AppRequestRow";

export function MyRequests() {
  const t = useTranslations("erp.plateforme.requests");
  const query = useAppRequests();
  const spaces = useOwnerSpaces().data ?? [];
  useRefetchOnFocus(PLATFORM_KEYS.appRequests, PLATFORM_KEYS.spaces);
  return (
    <Screen
      back
      scroll={false}
      footer={
        <Button
          label={t("specific")}
          icon={MessageSquarePlus}
          variant="neutral"
          onPress={() => openScreen("/plateforme/demande")}
        />
      }
    >
      <RowList
        list={{ items: query.data ?? [], refresh: query.refetch }}
        header={<ScreenTitle title={t("title")} lead={t("lead")} />}
        fallback={
          <ListFallback query={query} rows={3} empty={{ icon: Inbox, title: t("emptyTitle"), body: t("empty") }} />
        }
      >
        {(request) => {
          const space = spaces.find(({ id }) => id === request.spaceId);
          return (
            <AppRequestRow
              request={request}
              spaceName={space?.companyName}
              onPress={space && (() => openScreen(`/plateforme/espaces/${space.subdomain}`))}
            />
          );
        }}
      </RowList>
    </Screen>
  );
}
