import ClipboardList from "lucide-react-native/icons/clipboard-list";
import History from "lucide-react-native/icons/history";
import Package from "lucide-react-native/icons/package";
import ScanLine from "lucide-react-native/icons/scan-line";
import { useTranslations } from "use-intl";
import type { StockOverview } from "@/contract/stock";
import { openScreen, QueryState, useSpace } from "@/erp/framework";
import { usePullRefresh } from "@/offline/reads";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { QuickAction, QuickActions } from "@/ui/QuickActions";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { Section } from "@/ui/Section";
import { dots } from "@/ui/say";
import { OPERATION_ICONS, useStockOverview } from "./data";
import { useScanProduct } from "./useScanProduct";

/** What the day asks of the warehouse. */
export function StockHome() {
  const t = useTranslations("erp.stock.home");
  const space = useSpace();
  const overview = useStockOverview(space);
  const { refreshing, onRefresh } = usePullRefresh(overview.refetch);
  const warehouse = overview.data?.types.find((type) => type.warehouse)?.warehouse;
  return (
    <Screen back refreshing={refreshing} onRefresh={onRefresh}>
      <ScreenTitle title={t("title")} eyebrow={warehouse ?? t("eyebrow")} />
      <OfflineBanner />
      <QueryState query={overview} avatar={false} />
      {overview.data && (
        <>
          <Today space={space} overview={overview.data} />
          <Shortcuts space={space} />
          <Operations space={space} types={overview.data.types} />
        </>
      )}
    </Screen>
  );
}

type Filter = "ready" | "late" | "waiting" | "todo" | "all";
const openOperations = (space: string, filter: Filter, type?: number) =>
  openScreen({ pathname: `/erp/${space}/stock/operations`, params: { ...(type && { type }), filter } } as never);

function Today({ space, overview: { totals, inventory } }: { space: string; overview: StockOverview }) {
  const t = useTranslations("erp.stock.home");
  return (
    <Section title={t("today")}>
      <KpiGrid>
        <Kpi
          label={t("kpi.ready")}
          value={String(totals.ready)}
          caption={t("kpi.readyCaption")}
          onPress={() => openOperations(space, "ready")}
        />
        <Kpi
          label={t("kpi.late")}
          value={String(totals.late)}
          {...(totals.late ? { pill: t("kpi.latePill") } : { caption: t("kpi.lateNone") })}
          onPress={() => openOperations(space, "late")}
        />
        <Kpi
          label={t("kpi.waiting")}
          value={String(totals.waiting)}
          caption={t("kpi.waitingCaption")}
          onPress={() => openOperations(space, "waiting")}
        />
        <Kpi
          label={t("kpi.counts")}
          value={String(inventory.counted)}
          caption={t(inventory.canApply ? "kpi.countsToApply" : "kpi.countsPending")}
          onPress={() => openScreen(`/erp/${space}/stock/inventaire`)}
        />
      </KpiGrid>
    </Section>
  );
}

function Shortcuts({ space }: { space: string }) {
  const t = useTranslations("erp.stock.home");
  const { busy, scanProduct } = useScanProduct(space);
  return (
    <Section title={t("actions")}>
      <QuickActions>
        <QuickAction icon={ScanLine} label={t("scan")} primary disabled={busy} onPress={scanProduct} />
        <QuickAction icon={Package} label={t("products")} onPress={() => openScreen(`/erp/${space}/stock/articles`)} />
        <QuickAction
          icon={ClipboardList}
          label={t("inventory")}
          onPress={() => openScreen(`/erp/${space}/stock/inventaire`)}
        />
      </QuickActions>
    </Section>
  );
}

function Operations({ space, types }: { space: string; types: StockOverview["types"] }) {
  const t = useTranslations("erp.stock.home");
  const todoOf = ({ ready, waiting, late }: StockOverview["types"][number]) =>
    dots(
      ready > 0 && t("typeReady", { count: ready }),
      waiting > 0 && t("typeWaiting", { count: waiting }),
      late > 0 && t("typeLate", { count: late }),
    );
  return (
    <Section title={t("operations")}>
      <ListGroup>
        {types.map((type) => (
          <ListRow
            key={type.id}
            icon={OPERATION_ICONS[type.code]}
            iconTone={type.late ? "attention" : "brand"}
            title={type.name}
            subtitle={todoOf(type) || t("typeNothing")}
            count={type.ready + type.waiting}
            onPress={() => openOperations(space, "todo", type.id)}
          />
        ))}
        <ListRow
          icon={History}
          title={t("allOperations")}
          subtitle={t("allOperationsHint")}
          onPress={() => openOperations(space, "all")}
        />
      </ListGroup>
    </Section>
  );
}
