import CheckCheck from "lucide-react-native/icons/check-check";
import { memo, use } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { StockOperationLine } from "@/contract/stock";
import { useQuantity } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { NumberField } from "@/ui/NumberField";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { HIT, spacing } from "@/ui/theme";
import { doneOf, isEditable } from "./processing";
import { DraftContext } from "./useProcessingDraft";

type ProcessLineProps = {
  line: StockOperationLine;
  disabled: boolean; // what was typed is on its way
  onChange(moveId: number, quantity: number): void;
};

const TONES = { partial: "info", complete: "success", over: "attention" } as const;

function stateOf(done: number, demand: number): keyof typeof TONES | undefined {
  if (done > demand) return "over";
  if (done === demand) return "complete";
  return done > 0 ? "partial" : undefined;
}

/** One product of an operation: how much of it was really moved. */
export const ProcessLine = memo(function ProcessLine({ line, disabled, onChange }: ProcessLineProps) {
  const { moveId, product, code, uom, demand, decimals } = line;
  const done = doneOf(line, use(DraftContext));
  const isTracked = !isEditable(line); // by lot or serial number
  const t = useTranslations("erp.stock.process");
  const number = useQuantity();
  const asked = number(demand, decimals);
  const state = stateOf(done, demand);
  const canTakeAll = !isTracked && done < demand;
  return (
    <Card style={styles.card}>
      <NumberField
        label={product}
        hint={isTracked ? t("tracked") : dots(code, t("asked", { quantity: asked, uom }))}
        value={done}
        onChange={(quantity) => onChange(moveId, quantity)}
        decimals={decimals}
        disabled={isTracked || disabled}
      />
      {(state || canTakeAll) && (
        <View style={styles.foot}>
          <View style={styles.state}>
            {state && <StatusPill label={t(`lineState.${state}`)} tone={TONES[state]} size="sm" />}
          </View>
          {canTakeAll && (
            <Button
              label={t("takeAll", { quantity: asked })}
              icon={CheckCheck}
              variant="ghost"
              size="md"
              disabled={disabled}
              onPress={() => onChange(moveId, demand)}
            />
          )}
        </View>
      )}
    </Card>
  );
});

const styles = StyleSheet.create({
  card: { gap: spacing.xs, paddingBottom: spacing.sm },
  foot: { minHeight: HIT, flexDirection: "row", alignItems: "center", gap: spacing.sm },
  state: { flex: 1 },
});
