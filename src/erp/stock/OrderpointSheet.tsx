import type { QueryKey } from "@tanstack/react-query";
import Save from "lucide-react-native/icons/save";
import Truck from "lucide-react-native/icons/truck";
import { useEffect, useState } from "react";
import { useTranslations } from "use-intl";
import type { StockOrderpoint, StockReplenishAnswer } from "@/contract/stock";
import { ApiError } from "@/core/apiError";
import { useErrorText } from "@/core/errorText";
import {
  isAllSent,
  KeepTyped,
  PendingWriteNote,
  type SheetState,
  subjectOf,
  type Unread,
  useQuantity,
  useWaiting,
} from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { refreshed } from "@/offline/reads";
import { Button } from "@/ui/Button";
import { errorCode } from "@/ui/errorCode";
import { NumberField } from "@/ui/NumberField";
import { Sheet } from "@/ui/Sheet";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { stockKey } from "./data";
import { OrderpointFacts } from "./OrderpointFacts";
import { readRule, ruleKey, useReplenish, useRuleUpdate } from "./useOrderpoints";

type OrderpointSheetProps = {
  space: string;
  sheet: SheetState<StockOrderpoint>;
  read: QueryKey; // that the rule was drawn from
  rules?: StockOrderpoint[]; // those that it holds now
  canManage: boolean;
  onOrdered?(answer: StockReplenishAnswer): void;
};

/** A reorder rule: its quantities, and ordering now. */
export function OrderpointSheet({ sheet, rules, ...props }: OrderpointSheetProps) {
  const { subject, opening = 0 } = sheet;
  const [newer, setNewer] = useState<{ opening: number; rule: StockOrderpoint }>();
  const isNewer = newer?.opening === opening;
  const rule = isNewer ? newer.rule : subject;
  const path = `/erp/${props.space}/stock/orderpoints/${subject?.id}`;
  // What was sent is in the answer that shows.
  const unread = useWaiting(path, props.read).filter(({ phase }) => !(isNewer && phase === "sent"));
  // Opened before one's own change was read, it takes that over: else the change would pass for a colleague's.
  const [behind, setBehind] = useState<number>();
  if (behind !== opening && !isNewer && unread.some(({ phase }) => phase !== "leaving")) setBehind(opening);
  const current = rules?.find(({ id }) => id === subject?.id);
  const isRead = behind === opening && !isNewer && !unread.length;
  if (isRead && current) setNewer({ opening, rule: current });
  const { onClose } = sheet;
  const isGone = isRead && !!rules && !current; // with that change there is nothing to order: it left the list
  useEffect(() => {
    if (isGone) onClose();
  }, [isGone, onClose]);
  if (!rule) return null;
  return (
    <Rule
      key={`${opening} ${rule.writeDate} ${rule.toOrder}`} // a newer rule begins with its own quantities
      sheet={sheet}
      rule={rule}
      unread={unread}
      show={(next) => setNewer({ opening, rule: next })}
      {...props}
    />
  );
}

const QUANTITIES = ["min", "max", "toOrder"] as const;
type Edited = Record<(typeof QUANTITIES)[number], number | null>; // null: emptied
type RuleProps = Omit<OrderpointSheetProps, "read" | "rules"> & {
  rule: StockOrderpoint;
  unread: Unread[];
  show(newer: StockOrderpoint): void;
};

function Rule({ space, sheet, rule, unread, canManage, onOrdered, show }: RuleProps) {
  const t = useTranslations("erp.stock.reappro");
  const errorText = useErrorText();
  const quantity = useQuantity();
  const { online } = useConnectivity();
  const { isOrdering, order, mayBeOrdered } = useReplenish(space);
  const { isSaving, save } = useRuleUpdate(space, rule);
  const [edited, setEdited] = useState<Edited>(rule);
  const { code, location, warehouse, uom, toOrder, trigger, decimals = 0 } = rule;
  const isBusy = isOrdering || isSaving;
  // Another change would be refused as outdated, and an order would go by the quantities before this one.
  const isWaiting = unread.length > 0 && !isBusy;
  const isDirty = QUANTITIES.some((name) => edited[name] !== rule[name]);
  const { min, max, toOrder: wanted } = edited;
  const isMissing = min === null || max === null || wanted === null;
  const isWrong = min !== null && max !== null && max < min;

  const refuse = (failure: unknown): undefined => {
    toast.show({ message: errorText(failure), tone: "danger", about: subjectOf(ruleKey(space, rule.id)) });
    if (errorCode(failure) !== "erp_record_changed") return;
    void refreshed(stockKey(space, "orderpoints"), stockKey(space, "product"));
    sheet.onClose();
  };
  const submit = async () => {
    if (isMissing) return;
    const result = await save({ min, max, toOrder: wanted }, show).catch(refuse);
    if (result && result.status !== "sent") sheet.onClose();
  };
  const refuseIfChanged = async () => {
    const now = await readRule(space, rule);
    if (!now && !mayBeOrdered(rule.id)) show({ ...rule, toOrder: 0 }); // why, the space tells
    if (!now || now.toOrder === toOrder) return;
    show(now);
    throw new ApiError(409, "erp_record_changed");
  };
  const orderNow = async () => {
    const result = await order([rule.id], refuseIfChanged);
    if (!result) return;
    if (result.status === "sent") onOrdered?.(result.data);
    sheet.onClose();
  };
  const canOrder = !isDirty && toOrder > 0;
  return (
    <Sheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      dismissible={!isBusy}
      title={rule.product}
      description={dots(code, location, warehouse)}
      footer={
        canManage &&
        !isWaiting &&
        (isDirty || canOrder) && (
          <>
            {canOrder && !online && (
              <T variant="small" color={colors.mutedForeground} style={{ textAlign: "center" }}>
                {t("orderOffline")}
              </T>
            )}
            {isDirty ? (
              <Button
                label={t("save")}
                icon={Save}
                loading={isSaving}
                disabled={isMissing || isWrong || isOrdering}
                onPress={submit}
              />
            ) : (
              <Button
                label={t("order", { quantity: `${quantity(toOrder, decimals)} ${uom}`.trim() })}
                icon={Truck}
                loading={isOrdering}
                disabled={!online}
                onPress={orderNow}
              />
            )}
          </>
        )
      }
    >
      <KeepTyped typed={isDirty && !isBusy} />
      {isWaiting && <PendingWriteNote isSent={isAllSent(unread)} />}
      <OrderpointFacts rule={rule} />
      {QUANTITIES.map((name) => (
        <NumberField
          key={name}
          label={t(name)}
          hint={name === "toOrder" ? t("toOrderHint") : undefined}
          error={name === "max" && isWrong ? t("maxBelowMin") : undefined}
          value={edited[name]}
          decimals={decimals}
          unit={uom}
          disabled={!canManage || isBusy || isWaiting}
          onChange={(value) => setEdited((before) => ({ ...before, [name]: value }))}
          onEmpty={() => setEdited((before) => ({ ...before, [name]: null }))}
        />
      ))}
      <T variant="caption" color={colors.mutedForeground}>
        {canManage ? t(`triggerHint.${trigger}`) : t("readOnly")}
      </T>
    </Sheet>
  );
}
