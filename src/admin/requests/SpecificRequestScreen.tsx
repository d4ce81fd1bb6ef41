import { router, useLocalSearchParams } from "expo-router";
import CheckCheck from "lucide-react-native/icons/check-check";
import Clock from "lucide-react-native/icons/clock";
import Inbox from "lucide-react-native/icons/inbox";
import Mail from "lucide-react-native/icons/mail";
import MailOpen from "lucide-react-native/icons/mail-open";
import Phone from "lucide-react-native/icons/phone";
import { useTranslations } from "use-intl";
import type { CustomerRequestDetail } from "@/contract/admin";
import type { RequestStatus } from "@/contract/requests";
import { leaveScreen } from "@/erp/framework/open";
import { openOutside } from "@/erp/framework/openOutside";
import { QueryState } from "@/erp/framework/states";
import { queryClient } from "@/offline/queryClient";
import { usePullRefresh } from "@/offline/reads";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { adminPlaces, useAdminRequest } from "../reads";
import { useAdminWrite } from "../useAdminWrite";
import { RequestSlip } from "./RequestSlip";

const LIST = "/admin/demandes";
const NEXT: Record<RequestStatus, RequestStatus[]> = {
  new: ["in_progress", "done"],
  in_progress: ["done", "new"],
  done: ["new"],
};
const ICONS = { in_progress: Clock, done: CheckCheck, new: MailOpen };

/** One request for work made to measure. */
export function SpecificRequestScreen() {
  const { id = "" } = useLocalSearchParams<{ id: string }>();
  const t = useTranslations("erp.admin.request");
  const query = useAdminRequest(id);
  const pull = usePullRefresh(query.refetch);
  const request = query.data;
  const back = { label: t("back"), onPress: () => router.replace(LIST) };
  return (
    <Screen
      back={() => leaveScreen(LIST)}
      label={request?.reference ?? t("label")}
      footer={request && <RequestActions request={request} />}
      {...pull}
    >
      {request ? (
        <>
          <RequestSlip request={request} />
          <ContactLinks request={request} />
          <T variant="caption" color={colors.mutedForeground}>
            {t("contactHint")}
          </T>
        </>
      ) : (
        <QueryState query={query} avatar={false} missing={{ icon: Inbox, title: t("notFound"), action: back }} />
      )}
    </Screen>
  );
}

function ContactLinks({ request }: { request: CustomerRequestDetail }) {
  const t = useTranslations("admin.requests");
  const { email, phone, reference, activity } = request;
  if (!email && !phone) return null;
  return (
    <ListGroup>
      {!!email && (
        <ListRow
          icon={Mail}
          title={t("replyEmail")}
          meta={email}
          accessibilityRole="link"
          onPress={() => openOutside("mailto", email, dots(reference, activity))}
        />
      )}
      {!!phone && (
        <ListRow
          icon={Phone}
          title={t("call")}
          meta={phone}
          accessibilityRole="link"
          onPress={() => openOutside("tel", phone)}
        />
      )}
    </ListGroup>
  );
}

/** The first of the buttons is the usual next step. */
function RequestActions({ request: { id, status } }: { request: CustomerRequestDetail }) {
  const t = useTranslations("admin.requests");
  const about = adminPlaces.request(id);
  const { run, running, isRunning } = useAdminWrite<RequestStatus, CustomerRequestDetail, CustomerRequestDetail>({
    about,
    method: "PATCH",
    path: `/admin/requests/${id}`,
    body: (target) => ({ status: target }),
    isSet: (now, target) => now.status === target,
    done: (target) => t(`updated.${target}`),
    onSent: (answer) =>
      queryClient.setQueryData<CustomerRequestDetail>(
        about.key,
        (known) => known && { ...known, ...answer, position: known.position },
      ),
  });
  return (NEXT[status] ?? []).map((target, index) => (
    <Button
      key={target}
      label={t(`actions.${target}`)}
      icon={ICONS[target]}
      variant={index === 0 ? "primary" : "neutral"}
      size={index === 0 ? "lg" : "md"}
      loading={running === target}
      disabled={isRunning}
      onPress={() => run(target)}
    />
  ));
}
