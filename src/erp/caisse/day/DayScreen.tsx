import { router, useLocalSearchParams } from "expo-router";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { dayOf } from "@/core/dates";
import { QueryState } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { usePullRefresh } from "@/offline/reads";
import { EmptyState } from "@/ui/EmptyState";
import { KpiSkeleton } from "@/ui/KpiGrid";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { SkeletonList } from "@/ui/SkeletonList";
import { stateOf } from "@/ui/stateOf";
import { useToday } from "@/ui/useToday";
import { useCaisseConfigs, useCaisseDay } from "../data";
import { RegisterChips } from "../RegisterChips";
import { UpdatedAt } from "../UpdatedAt";
import { useCaisseParams } from "../useCaisseParams";
import { DayBoard, type Ranking } from "./DayBoard";
import { DayNav } from "./DayNav";
import { dayShown, registerShown } from "./dayShown";

/** A register's sales of one day. */
export function DayScreen() {
  const t = useTranslations("erp.caisse");
  const { space, configId } = useCaisseParams();
  const { date } = useLocalSearchParams();
  const [ranking, setRanking] = useState<Ranking>("amount"); // stays from day to day
  const today = useToday();
  const day = dayShown(date, today);
  const configs = useCaisseConfigs(space);
  const register = registerShown(configs.data ?? [], configId);
  const query = useCaisseDay(space, register?.id ?? 0, day, day === today);
  const refetch = () => Promise.all([configs.refetch(), register && query.refetch()]);
  const pull = usePullRefresh(refetch);
  return (
    <Screen back title={t("day.title")} eyebrow={register?.name} {...pull}>
      <OfflineBanner readOnly />
      <RegisterChips
        one
        configs={configs.data}
        value={register?.id ?? 0}
        onChange={(config) => router.setParams({ config: String(config) })}
      />
      <DayNav day={day} today={today} onChange={(chosen) => router.setParams({ date: chosen })} />
      {register ? (
        <Day query={{ ...query, refetch }} today={today} ranking={ranking} onRanking={setRanking} />
      ) : configs.data ? (
        <EmptyState icon={Store} title={t("registers.emptyTitle")} body={t("registers.emptyBody")} />
      ) : (
        <QueryState query={{ ...configs, refetch }} rows={3} avatar={false} />
      )}
    </Screen>
  );
}

type DayProps = {
  query: Omit<ReturnType<typeof useCaisseDay>, "refetch"> & { refetch(): Promise<unknown> };
  today: string;
  ranking: Ranking;
  onRanking(by: Ranking): void;
};

function Day({ query, today, ranking, onRanking }: DayProps) {
  const { online } = useConnectivity();
  const { data: board, dataUpdatedAt, isRefetchError } = query;
  if (stateOf(query) === "loading" && online)
    return (
      <>
        <KpiSkeleton />
        <SkeletonList rows={3} avatar={false} />
      </>
    );
  if (!board) return <QueryState query={query} rows={3} avatar={false} />;
  return (
    <>
      {(!online || isRefetchError || dayOf(dataUpdatedAt) !== today) && <UpdatedAt at={dataUpdatedAt} />}
      <DayBoard board={board} ranking={ranking} onRanking={onRanking} />
    </>
  );
}
