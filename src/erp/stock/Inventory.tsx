import { type QueryKey, useQuery } from "@tanstack/react-query";
import ClipboardList from "lucide-react-native/icons/clipboard-list";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { ListScreen, useList, useQuantity, useSheet, useSpace } from "@/erp/framework";
import { FilterChips } from "@/ui/FilterChips";
import { ListRow } from "@/ui/ListRow";
import { ApplyCounts, type Moved, OutdatedSheet } from "./ApplyCounts";
import { CountSheet } from "./CountSheet";
import { type CountRow, countList, useStockLocations } from "./data";
import { type CountTarget, countedRead, useWaitingCounts } from "./useCounts";
import { useScanToCount } from "./useScanToCount";

/** Counting what is on the shelves, one location after the other. */
export function Inventory() {
  const t = useTranslations("erp.stock.inventory");
  const space = useSpace();
  const locations = useStockLocations(space);
  const [chosen, setChosen] = useState<number>();
  const places = locations.data ?? [];
  const location = places.find(({ id }) => id === chosen) ?? places[0];
  const list = useList(countList(space, location?.id));
  const isWaiting = useWaitingCounts(space, list.key);
  const sheet = useSheet<CountTarget>();
  const scan = useScanToCount(space, location, list.items);
  const { subject } = sheet;
  const counted = useQuery(countedRead(space, location?.id)).data?.total ?? 0;
  const outdated = useSheet<Moved[]>();
  const applying = { space, location: location ?? { id: 0, name: "" }, outdated };
  return (
    <>
      <ListScreen
        list={location || locations.data ? list : { ...list, query: { ...list.query, ...stateOfRead(locations) } }}
        texts="erp.stock.inventory"
        words={{ eyebrow: location?.name ?? t("eyebrow"), emptyBody: t("emptyBody") }}
        icon={ClipboardList}
        avatar
        onScan={location && (() => scan(sheet.open))}
        top={
          places.length > 1 && (
            <FilterChips
              label={t("locationLabel")}
              value={String(location?.id)}
              onChange={(id) => setChosen(Number(id))}
              options={places.map(({ id, name }) => ({ value: String(id), label: name }))}
            />
          )
        }
        footer={location && counted > 0 && <ApplyCounts {...applying} count={counted} />}
      >
        {(line) => <CountRowView space={space} list={list.key} line={line} onPress={() => sheet.open(line)} />}
      </ListScreen>
      <OutdatedSheet {...applying} />
      <CountSheet space={space} sheet={sheet} waiting={!!subject && isWaiting(subject)} canClear={!!subject?.quantId} />
    </>
  );
}

/** Until the locations are known, the list shows what becomes of them. */
const stateOfRead = ({ error, fetchStatus, isLoading, refetch }: ReturnType<typeof useStockLocations>) => ({
  error,
  fetchStatus,
  isLoading,
  refetch,
});

type CountRowProps = { space: string; list: QueryKey; line: CountRow; onPress: () => void };

function CountRowView({ space, list, line, onPress }: CountRowProps) {
  const t = useTranslations("erp.stock.inventory");
  const quantity = useQuantity();
  const { product, code, onHand, counted, difference, decimals, outdated } = line;
  const isWaiting = useWaitingCounts(space, list)(line); // asked here: the list draws a row again only for its own data
  const shown = (amount: number) => quantity(amount, decimals);
  const pillOf = () => {
    if (isWaiting) return { pill: t("pendingPill") };
    if (outdated) return { pill: t("outdatedPill"), pillTone: "attention" } as const;
    if (difference) {
      const text = `${difference > 0 ? "+" : ""}${shown(difference)}`;
      return {
        pill: t("differencePill", { difference: text }),
        pillTone: difference < 0 ? "attention" : "info",
      } as const;
    }
    return counted === null ? {} : ({ pill: t("matchPill"), pillTone: "success" } as const);
  };
  return (
    <ListRow
      avatar={product}
      avatarSquare
      title={product}
      titleLines={2}
      meta={code ?? undefined}
      value={counted === null ? "—" : shown(counted)}
      valueCaption={t("known", { quantity: shown(onHand) })}
      {...pillOf()}
      onPress={onPress}
    />
  );
}
