import { useLocalSearchParams } from "expo-router";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Truck from "lucide-react-native/icons/truck";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { RecordLink } from "@/contract/fields";
import { STOCK_REPLENISH_MAX, type StockOrderpoint } from "@/contract/stock";
import { ListScreen, RecordLinks, useList, usePendingWrites, useSheet, useSpace } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { reorderList, useStockLinkTargets } from "./data";
import { OrderpointRow } from "./OrderpointRow";
import { OrderpointSheet } from "./OrderpointSheet";
import { useReplenish } from "./useOrderpoints";

/** The reorder rules, and what they would have ordered. */
export function Reappro() {
  const t = useTranslations("erp.stock.reappro");
  const space = useSpace();
  const product = Number(useLocalSearchParams<{ article?: string }>().article) || undefined;
  const list = useList(reorderList(space, product));
  const sheet = useSheet<StockOrderpoint>();
  const [ordered, setOrdered] = useState<RecordLink[] | null>([]);
  const canManage = !!list.first?.canManage;
  const filter = list.filter as "to_order" | "all";
  const changing = usePendingWrites(space, "stock/orderpoints", list.key); // they would be ordered by their old quantities
  const short = list.items.filter(({ id, toOrder }) => toOrder > 0 && !changing.has(id)).slice(0, STOCK_REPLENISH_MAX);
  const form = `/erp/${space}/stock/reappro/nouvelle` as const;
  return (
    <>
      <ListScreen
        list={list}
        texts="erp.stock.reappro"
        words={{
          emptyBody: list.q ? "" : t(`emptyBody.${filter}`),
          ...(product && { count: t("countProduct", { count: list.total }) }),
        }}
        icon={RefreshCw}
        create={canManage && { to: product ? `${form}?article=${product}` : form, inEmpty: true }}
        top={<JustOrdered links={ordered} />}
        tools={
          canManage &&
          filter === "to_order" &&
          short.length > 0 && <OrderAll space={space} ids={short.map(({ id }) => id)} onOrdered={setOrdered} />
        }
      >
        {(rule) => <OrderpointRow rule={rule} onOpen={sheet.open} />}
      </ListScreen>
      <OrderpointSheet
        space={space}
        sheet={sheet}
        read={list.key}
        rules={list.items}
        canManage={canManage}
        onOrdered={({ links }) => setOrdered(links)}
      />
    </>
  );
}

function JustOrdered({ links }: { links: RecordLink[] | null }) {
  const t = useTranslations("erp.stock.reappro");
  const targets = useStockLinkTargets();
  if (!links?.some(({ count }) => count > 0)) return null;
  return (
    <Section title={t("orderedTitle")} description={t("orderedBody")}>
      <RecordLinks links={links} targets={targets} />
    </Section>
  );
}

type OrderAllProps = { space: string; ids: number[]; onOrdered(links: RecordLink[] | null): void };

function OrderAll({ space, ids, onOrdered }: OrderAllProps) {
  const t = useTranslations("erp.stock.reappro");
  const { online } = useConnectivity();
  const { isOrdering, order } = useReplenish(space);
  // What was asked about is what is ordered, even if the list changes meanwhile.
  const [asked, setAsked] = useState(ids);
  const [isAsking, setAsking] = useState(false);
  const confirm = async () => {
    const result = await order(asked);
    if (result?.status === "sent") onOrdered(result.data.links);
  };
  return (
    <>
      <Button
        label={t("orderAll", { count: ids.length })}
        icon={Truck}
        variant="neutral"
        loading={isOrdering}
        disabled={!online}
        onPress={() => {
          setAsked(ids);
          setAsking(true);
        }}
      />
      {!online && (
        <T variant="caption" color={colors.mutedForeground} style={{ textAlign: "center" }}>
          {t("orderOffline")}
        </T>
      )}
      <ConfirmSheet
        visible={isAsking}
        onClose={() => setAsking(false)}
        title={t("orderAllTitle", { count: asked.length })}
        message={t("orderAllMessage")}
        confirmLabel={t("orderAllConfirm")}
        onConfirm={confirm}
      />
    </>
  );
}
