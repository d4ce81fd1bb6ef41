import Inbox from "lucide-react-native/icons/inbox";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { openScreen } from "@/erp/framework/open";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { useTeamStatus } from "../statuses";
import { useCatalogNames } from "../useCatalogNames";
import { useMediumDate } from "../useMediumDate";

/** Those that wait come first. */
export function AppRequestsSection({ space: { id, appRequests } }: { space: AdminSpace }) {
  const t = useTranslations("erp.admin.space");
  const manage = useTranslations("admin.space.manage");
  const statusOf = useTeamStatus("appRequest");
  const dateOf = useMediumDate();
  const { appNames } = useCatalogNames();
  if (!appRequests.length) return null;
  const pending = appRequests.filter(({ status }) => status === "pending");
  const others = appRequests.filter(({ status }) => status !== "pending");
  return (
    <Section
      title={t("appRequests")}
      description={pending.length ? t("appRequestsPending", { count: pending.length }) : undefined}
    >
      <ListGroup>
        {[...pending, ...others].map(({ id: requestId, apps, requestedBy, createdAt, reference, status }) => {
          const { label, tone } = statusOf(status);
          return (
            <ListRow
              key={requestId}
              icon={Inbox}
              iconTone={status === "pending" ? "attention" : "neutral"}
              title={appNames(apps)}
              titleLines={2}
              subtitle={manage("requestedBy", { name: requestedBy, date: dateOf(createdAt) })}
              meta={reference}
              pill={label}
              pillTone={tone}
              onPress={() => openScreen(`/admin/espaces/${id}/demandes/${requestId}`)}
            />
          );
        })}
      </ListGroup>
    </Section>
  );
}
