import Workflow from "lucide-react-native/icons/workflow";
import { useTranslations } from "use-intl";
import { RecordLinks, RecordScreen, RowGroup, StateScreen, StatusBar } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { stepOf, useProduction } from "./data";
import { ProductionSlip } from "./ProductionSlip";
import { useProductionActions } from "./useProductionActions";

const STEPS = ["draft", "confirmed", "progress", "done"] as const;

export function ProductionDetailScreen() {
  const t = useTranslations("erp.fabrication.detail");
  const states = useTranslations("erp.fabrication.state");
  const record = useProduction();
  const { actions, sheets } = useProductionActions(record);
  const order = record.data;
  if (!order) return <StateScreen record={record} label={t("label")} rows={5} avatar={false} />;

  const { state, links, workorders } = order;
  return (
    <>
      <RecordScreen
        record={record}
        label={t("label")}
        actions={actions}
        head={
          <StatusBar
            steps={STEPS.map((key) => ({ key, label: states(key) }))}
            current={stepOf(state)}
            off={state === "cancel" && { key: state, label: states("cancel") }}
          />
        }
      >
        <ProductionSlip order={order} />
        <RecordLinks
          links={links}
          targets={{
            sale: { to: "order", label: (count) => t("links.sale", { count }) },
            origin: { to: "production", label: (count) => t("links.origin", { count }) },
            transfers: { to: "operation", label: (count) => t("links.transfers", { count }) },
            backorders: { to: "production", label: (count) => t("links.backorders", { count }) },
          }}
        />
        {workorders > 0 && (
          <RowGroup title={t("workordersTitle")}>
            <ListRow
              icon={Workflow}
              iconTone="neutral"
              title={t("workordersBody", { count: workorders })}
              titleLines={0}
            />
          </RowGroup>
        )}
      </RecordScreen>
      {sheets}
    </>
  );
}
