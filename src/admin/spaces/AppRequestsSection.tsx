import Inbox from "lucide-react-native/icons/inbox";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { openScreen } from "@/erp/framework/open";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { TeamPill, useTeamStatus } from "../statuses";
import { TileLine, TileRow } from "../TileRow";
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
          const title = appNames(apps);
          const detail = manage("requestedBy", { name: requestedBy, date: dateOf(createdAt) });
          return (
            <TileRow
              key={requestId}
              icon={Inbox}
              ink={status === "pending" ? colors.crimson : colors.inkSoft}
              title={title}
              detail={detail}
              label={say(title, detail, reference, statusOf(status).label)}
              onPress={() => openScreen(`/admin/espaces/${id}/demandes/${requestId}`)}
            >
              <TileLine>
                <TeamPill of="appRequest" state={status} />
                <T variant="monoSmall" color={colors.mutedForeground}>
                  {reference}
                </T>
              </TileLine>
            </TileRow>
          );
        })}
      </ListGroup>
    </Section>
  );
}
