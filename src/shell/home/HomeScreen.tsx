import { useIsRestoring, useQuery } from "@tanstack/react-query";
import { router, useIsFocused } from "expo-router";
import LayoutDashboard from "lucide-react-native/icons/layout-dashboard";
import Plus from "lucide-react-native/icons/plus";
import { type ReactNode, useEffect, useEffectEvent } from "react";
import { useTranslations } from "use-intl";
import { homeKey } from "@/contract/cacheKeys";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useCurrentSpace } from "@/core/auth";
import { refreshPrincipal } from "@/core/auth/auth";
import { useErpContext } from "@/erp/framework/space";
import { usePullRefresh, useRefetchOnFocus } from "@/offline/reads";
import { ActivityBell } from "@/shell/bar/ActivityBell";
import { HomeCreations } from "@/shell/create/HomeCreations";
import { SpaceTab } from "@/shell/SpaceTab";
import { useSpaceStatus } from "@/shell/spaces/useSpaceStatus";
import { EmptyState, NotYetSeenState } from "@/ui/EmptyState";
import { Later } from "@/ui/Later";
import { stateOf } from "@/ui/stateOf";
import { useNow } from "@/ui/useNow";
import { AppsGrid } from "./AppsGrid";
import { homeRead } from "./data";
import { HomeSummary } from "./HomeSummary";
import { useDayName } from "./useDayName";

const HOUR = 3_600_000; // milliseconds
const WHILE_PREPARED = 10_000;

/** The first screen of the Apps tab: the day's figures, what is to be done, and the space's apps. */
export function HomeScreen() {
  const { space } = useCurrentSpace();
  if (!space) return <NoSpace />;
  if (space.status !== "active") return <NotOpen status={space.status} />;
  return <Home key={space.subdomain} space={space.subdomain} />;
}

function Home({ space }: { space: string }) {
  const home = useQuery(homeRead(space));
  const context = useErpContext(space, { always: true });
  const refresh = () => Promise.all([home.refetch(), context.refetch()]);
  const { refreshing, onRefresh } = usePullRefresh(refresh);
  useRefetchOnFocus(homeKey(space), ["erp", space, "context"]); // what was done on other screens shows here
  const dayName = useDayName();
  const today = dayName(useNow(HOUR));
  const isOld = !!home.data && dayName(home.dataUpdatedAt) !== today;
  const readToday = useEffectEvent(() => void home.refetch({ cancelRefetch: false }));
  useEffect(() => {
    if (isOld) readToday(); // it stood open past midnight
  }, [isOld]);
  const isUnseen = stateOf(home) === "unseen" && stateOf(context) === "unseen";
  const isRestoring = useIsRestoring() && !home.data; // what the phone keeps comes at once: placeholders would only delay it
  return (
    <Frame refreshing={refreshing} onRefresh={onRefresh}>
      {isUnseen && <NotYetSeenState />}
      {!isUnseen && !isRestoring && (
        <>
          <HomeSummary home={home} isOld={isOld} context={context.data} space={space} onRetry={refresh} />
          <Later>
            <AppsGrid context={context} space={space} onRetry={refresh} />
          </Later>
        </>
      )}
      <HomeCreations />
    </Frame>
  );
}

function NotOpen({ status }: { status: "provisioning" | "failed" | "suspended" }) {
  const t = useTranslations("erp.accueil.home");
  const { label } = useSpaceStatus()(status); // none: a newer platform may have other states
  useSpacesNow(status === "provisioning" && WHILE_PREPARED);
  return (
    <Frame>
      <EmptyState icon={LayoutDashboard} title={label || t("notOpen")} body={label && t("notOpen")} />
    </Frame>
  );
}

/** Reads whose spaces there are: at each return to this screen, and every so many milliseconds. */
function useSpacesNow(every: number | false): void {
  useQuery({
    queryKey: ["principal"],
    queryFn: refreshPrincipal,
    enabled: useIsFocused(),
    refetchInterval: every,
    staleTime: 0,
    meta: { persist: false },
  });
}

function NoSpace() {
  useSpacesNow(false); // one may have been made: on the website, or by a request whose answer was lost
  return (
    <Frame>
      <NoSpaceState />
    </Frame>
  );
}

/** For accounts that have no space yet. */
export function NoSpaceState() {
  const t = useTranslations("app.ui.placeholder.noSpace");
  const action = { label: t("action"), onPress: () => router.push("/plateforme/demarrer") };
  return <EmptyState icon={Plus} title={t("title")} body={t("body", { domain: SPACE_DOMAIN })} action={action} />;
}

type FrameProps = { refreshing?: boolean; onRefresh?: () => void; children: ReactNode };

function Frame(props: FrameProps) {
  const t = useTranslations("app.coque.applis");
  const today = useDayName()(useNow(HOUR));
  return <SpaceTab eyebrow={today} title={t("title")} right={<ActivityBell />} {...props} />;
}
