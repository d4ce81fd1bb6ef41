import ChartColumn from "lucide-react-native/icons/chart-column";
import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import type { CaisseConfig } from "@/contract/caisse";
import { openScreen, StateScreen } from "@/erp/framework";
import { usePullRefresh } from "@/offline/reads";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { EmptyState } from "@/ui/EmptyState";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner, useOpenPendingSends } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { caisseHref } from "../caisseHref";
import { useCaisseConfig, useCaisseSession, useOpeningElsewhere } from "../data";
import { Notice } from "../Notice";
import { useCaisseParams } from "../useCaisseParams";
import { useDayTime } from "../useDayTime";
import { HeldSales } from "./HeldSales";
import { OpenSession } from "./OpenSession";
import { registerIcon } from "./RegistersScreen";

/** One register: where its session stands, and what can be done there. */
export function HubScreen() {
  const t = useTranslations("erp.caisse.hub");
  const notices = useTranslations("erp.caisse");
  const { space, configId } = useCaisseParams();
  const dayTime = useDayTime();
  const openPendingSends = useOpenPendingSends();
  const query = useCaisseConfig(space, configId);
  const register = query.data;
  const session = register?.session?.state === "closed" ? null : register?.session;
  const isOpen = session?.state === "opened";
  const record = useCaisseSession(space, isOpen ? session.id : null);
  const pull = usePullRefresh(() => Promise.all([query.refetch(), isOpen && record.refetch()]));
  useCreateAction(
    register?.canManageProducts
      ? {
          label: t("newArticle"),
          network: "required",
          onPress: () => openScreen(caisseHref.article(space, configId)),
        }
      : null,
  );
  if (!register) return <StateScreen query={query} title={t("sessionLabel")} rows={3} />;

  const { time, date } = dayTime(session?.startAt);
  const user = session?.userName ?? "";
  const opened = date ? t("openedByOn", { user, date, time }) : t("openedBy", { user, time });
  return (
    <Screen
      back
      title={register.name}
      eyebrow={session ? `${t("sessionLabel")} ${session.name}` : undefined}
      lead={isOpen && time ? opened : undefined}
      {...pull}
    >
      <OfflineBanner
        onReview={openPendingSends}
        offline={
          isOpen ? (
            <Notice>{notices(register.offline?.enabled ? "offline.saleHint" : "sale.offline")}</Notice>
          ) : undefined
        }
      />
      <HeldSales space={space} />
      {isOpen ? (
        <OpenSession space={space} register={register} query={record} />
      ) : (
        <>
          <SessionCard space={space} register={register} />
          <ListGroup>
            <ListRow
              icon={ChartColumn}
              title={t("dayBoard")}
              onPress={() => openScreen(caisseHref.day(space, configId))}
            />
          </ListGroup>
        </>
      )}
    </Screen>
  );
}

/** What must be done before this register sells. */
function SessionCard({ space, register }: { space: string; register: CaisseConfig }) {
  const t = useTranslations("erp.caisse.hub");
  const { id, session } = register;
  useOpeningElsewhere(space, id);
  if (session?.state === "closing_control")
    return (
      <EmptyState
        icon={Lock}
        title={t("closingTitle")}
        body={t("closingBody")}
        action={{ label: t("closingAction"), onPress: () => openScreen(caisseHref.close(space, id)) }}
      />
    );
  const isCounting = session?.state === "opening_control";
  return (
    <EmptyState
      icon={registerIcon(register)}
      title={t(isCounting ? "openingTitle" : "closedTitle")}
      body={t(isCounting ? "openingBody" : "closedBody")}
      action={{
        label: t(isCounting ? "openingAction" : "openAction"),
        onPress: () => openScreen(caisseHref.open(space, id)),
      }}
      secondary={{ label: t("browse"), onPress: () => openScreen(caisseHref.sale(space, id)) }}
    />
  );
}
