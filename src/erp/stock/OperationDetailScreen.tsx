import CopyPlus from "lucide-react-native/icons/copy-plus";
import History from "lucide-react-native/icons/history";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Undo2 from "lucide-react-native/icons/undo-2";
import { useTranslations } from "use-intl";
import { RecordLinks, RecordScreen, StateScreen, StatusBar } from "@/erp/framework";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useOperation } from "./data";
import { OperationSlip } from "./OperationSlip";
import { useOperationActions } from "./useOperationActions";
import { useDraftEnd } from "./useProcessingDraft";

/** A receipt, a delivery or a transfer, as its slip. */
export function OperationDetailScreen() {
  const t = useTranslations("erp.stock.operation");
  const states = useTranslations("erp.stock.state");
  const record = useOperation();
  const { actions, sheets } = useOperationActions(record);
  const operation = record.data;
  useDraftEnd(record.space, record.id, operation?.state);
  if (!operation) return <StateScreen record={record} label={t("label.generic")} rows={5} />;

  const { code, state, source, destination, links } = operation;
  const wait =
    state === "waiting" ? { key: state, label: t("status.waiting") } : { key: "confirmed", label: states("confirmed") };
  return (
    <>
      <RecordScreen
        record={record}
        label={t(`label.${code}`)}
        actions={actions}
        head={
          <StatusBar
            steps={[
              { key: "draft", label: states("draft") },
              wait,
              { key: "assigned", label: states("assigned") },
              { key: "done", label: states("done") },
            ]}
            current={state}
            off={state === "cancel" && { key: state, label: states("cancel") }}
          />
        }
      >
        <OperationSlip operation={operation} />
        {source && destination && (
          <T variant="caption" color={colors.mutedForeground} style={{ textAlign: "center" }}>
            {t("route", { source, destination })}
          </T>
        )}
        <RecordLinks
          links={links}
          targets={{
            purchase: { to: "purchase", icon: ShoppingCart, label: () => t("links.purchase") },
            sale: { to: "order", icon: ShoppingBag, label: () => t("links.sale") },
            backorders: { to: "operation", icon: CopyPlus, label: (count) => t("links.backorders", { count }) },
            returns: { to: "operation", icon: Undo2, label: (count) => t("links.returns", { count }) },
            backorderOf: { to: "operation", icon: History, label: () => t("links.backorderOf") },
            returnOf: { to: "operation", icon: History, label: () => t("links.returnOf") },
          }}
        />
      </RecordScreen>
      {sheets}
    </>
  );
}
