import { useLocalSearchParams } from "expo-router";
import PackageSearch from "lucide-react-native/icons/package-search";
import { useTranslations } from "use-intl";
import { STOCK_OPERATION_CODES, type StockOperationItem } from "@/contract/stock";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useList, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { OPERATION_ICONS, operationList, useOperationStatus, useStockOverview } from "./data";

/** What the address says of operations: their kind, where it is one that the app knows. */
export function useOperationCode() {
  const { code } = useLocalSearchParams<{ code?: string | string[] }>();
  const [given] = [code].flat();
  return STOCK_OPERATION_CODES.find((one) => one === given);
}

/** Receipts, deliveries and transfers: all, of one kind, or of one operation type. */
export function OperationsList() {
  const t = useTranslations("erp.stock.operations");
  const space = useSpace();
  const code = useOperationCode();
  const type = Number(useLocalSearchParams<{ type?: string }>().type) || undefined;
  const own = useStockOverview(space).data?.types.find(({ id }) => id === type);
  const made = code ?? STOCK_OPERATION_CODES.find((one) => one === own?.code); // among receipts, a receipt
  const form = `/erp/${space}/stock/operations/nouvelle` as const;
  return (
    <ListScreen
      list={useList(operationList(space, type, code))}
      texts="erp.stock.operations"
      words={{ title: own?.name ?? t(code ? `titles.${code}` : "title"), new: t(`new.${made ?? "internal"}`) }}
      icon={PackageSearch}
      avatar
      create={{ to: made ? `${form}?code=${made}` : form, network: "required" }}
    >
      {(operation) => <OperationRow space={space} operation={operation} />}
    </ListScreen>
  );
}

function OperationRow({ space, operation }: { space: string; operation: StockOperationItem }) {
  const t = useTranslations("erp.stock.operations");
  const dates = useDates();
  const status = useOperationStatus()(operation);
  const { id, code, reference, partner, origin, state, late, lineCount, scheduledDate, dateDone } = operation;
  return (
    <ListRow
      icon={OPERATION_ICONS[code]}
      iconTone={late ? "attention" : "brand"}
      title={partner ?? reference}
      titleLines={2}
      subtitle={dots(t("lines", { count: lineCount }), dates.when(state === "done" ? dateDone : scheduledDate))}
      meta={dots(partner && reference, origin)}
      pill={status.label}
      pillTone={status.tone}
      onPress={() => openRecord(space, "operation", id)}
    />
  );
}
