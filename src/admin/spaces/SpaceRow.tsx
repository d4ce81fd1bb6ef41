import CreditCard from "lucide-react-native/icons/credit-card";
import { memo } from "react";
import { useTranslations } from "use-intl";
import type { AdminSpaceRow } from "@/contract/admin";
import { carteMvPresente } from "@/contract/card";
import { openScreen } from "@/erp/framework/open";
import { SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { TeamPill, useTeamStatus } from "../statuses";
import { TileLine, TileRow } from "../TileRow";
import { useCatalogNames } from "../useCatalogNames";

export const SpaceRow = memo(function SpaceRow({ space }: { space: AdminSpaceRow }) {
  const t = useTranslations("admin");
  const { solutionName } = useCatalogNames();
  const statusOf = useTeamStatus("space");
  const { id, companyName, subdomain, status, solution, owner, pendingRequests, openIncidents, activeRuns } = space;
  const hasCard = carteMvPresente(space);
  const activity = solutionName(solution);
  const waiting = [
    pendingRequests > 0 && t("spaces.pendingRequests", { count: pendingRequests }),
    openIncidents > 0 && t("spaces.openIncidents", { count: openIncidents }),
  ];
  const news = [...waiting, activeRuns > 0 && t("spaces.activeRuns")];
  const offer = hasCard && t("space.mvOffer");
  return (
    <TileRow
      avatar={companyName}
      title={companyName}
      detail={dots(activity, owner.name)}
      label={say(companyName, subdomain, statusOf(status).label, activity, owner.name, offer, ...news)}
      onPress={() => openScreen(`/admin/espaces/${id}`)}
    >
      <SpaceAddress subdomain={subdomain} />
      <TileLine>
        <TeamPill of="space" state={status} />
        {hasCard && <StatusPill label={t("space.mvCardPill")} icon={CreditCard} size="sm" />}
        {news.some(Boolean) && (
          <T variant="captionStrong" color={waiting.some(Boolean) ? colors.crimsonInk : colors.primary}>
            {dots(...news)}
          </T>
        )}
      </TileLine>
    </TileRow>
  );
});
