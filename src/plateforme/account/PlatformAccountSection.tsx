import Building2 from "lucide-react-native/icons/building-2";
import CircleQuestionMark from "lucide-react-native/icons/circle-question-mark";
import Inbox from "lucide-react-native/icons/inbox";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import LifeBuoy from "lucide-react-native/icons/life-buoy";
import { useTranslations } from "use-intl";
import { useAuth } from "@/core/auth";
import { openScreen } from "@/erp/framework/open";
import { useAppRequests, useIncidents, useOwnerSpaces } from "@/plateforme/reads";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";

/** The ways to an account holder's own pages. An employee has none. */
export function PlatformAccountSection() {
  return useAuth().principal?.kind === "account" ? <Shortcuts /> : null;
}

function Shortcuts() {
  const t = useTranslations("erp.plateforme.account");
  const spaces = useOwnerSpaces().data?.length;
  const waiting = useAppRequests().data?.filter(({ status }) => status === "pending").length ?? 0;
  const unread = useIncidents().data?.filter((incident) => incident.unread).length ?? 0;
  return (
    <Section title={t("title")}>
      <ListGroup>
        <ListRow
          icon={Building2}
          title={t("spaces")}
          subtitle={spaces === undefined ? undefined : t("spacesCount", { count: spaces })}
          onPress={() => openScreen("/plateforme/espaces")}
        />
        <ListRow
          icon={Inbox}
          title={t("requests")}
          subtitle={waiting ? t("requestsPending", { count: waiting }) : t("requestsHint")}
          count={waiting}
          onPress={() => openScreen("/plateforme/demandes")}
        />
        <ListRow
          icon={LifeBuoy}
          title={t("incidents")}
          subtitle={unread ? undefined : t("incidentsHint")}
          pill={unread ? t("newReply", { count: unread }) : undefined}
          pillTone="info"
          onPress={() => openScreen("/incidents")}
        />
        <ListRow
          icon={LayoutGrid}
          title={t("catalog")}
          subtitle={t("catalogHint")}
          onPress={() => openScreen("/catalogue")}
        />
        <ListRow
          icon={CircleQuestionMark}
          title={t("help")}
          subtitle={t("helpHint")}
          onPress={() => openScreen("/plateforme/aide")}
        />
      </ListGroup>
    </Section>
  );
}
