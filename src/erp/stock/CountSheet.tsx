import Eraser from "lucide-react-native/icons/eraser";
import Save from "lucide-react-native/icons/save";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { KeepTyped, type SheetState, useQuantity } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { NumberField } from "@/ui/NumberField";
import { Sheet } from "@/ui/Sheet";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { SlipSection } from "@/ui/slip/Slip";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { type CountTarget, differenceOf, useCount } from "./useCounts";

type CountSheetProps = {
  space: string;
  sheet: SheetState<CountTarget>;
  waiting?: boolean; // an earlier count of the line is still on the phone
  canClear?: boolean;
};

/** How many there are on the shelf. */
export function CountSheet({ sheet, ...props }: CountSheetProps) {
  const { subject } = sheet;
  if (!subject) return null;
  return <Count key={sheet.opening} sheet={sheet} target={subject} {...props} />;
}

function Count({ space, sheet, target, waiting, canClear }: CountSheetProps & { target: CountTarget }) {
  const t = useTranslations("erp.stock.count");
  const quantity = useQuantity();
  const { save, clear } = useCount(space, target);
  const { product, code, location, uom, decimals, onHand, counted } = target;
  const [value, setValue] = useState(counted);
  const written = (amount: number) => `${quantity(amount, decimals)} ${uom}`.trim();
  const difference = value === null || onHand === null ? null : differenceOf(value, onHand, decimals);
  const leave = (write: () => unknown) => {
    sheet.onClose();
    void write();
  };
  return (
    <Sheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={product}
      description={dots(code, location)}
      footer={
        <>
          <Button
            label={t("save")}
            icon={Save}
            disabled={value === null}
            onPress={() => value !== null && leave(() => save(value))}
          />
          {canClear && counted !== null && (
            <Button label={t("clear")} icon={Eraser} variant="neutral" onPress={() => leave(clear)} />
          )}
        </>
      }
    >
      <KeepTyped typed={value !== counted} />
      <NumberField
        label={t("counted")}
        value={value}
        onChange={setValue}
        onEmpty={() => setValue(null)}
        decimals={decimals}
        unit={uom}
      />
      {value === null && onHand !== null && (
        <Button
          label={t("useKnown", { quantity: written(onHand) })}
          variant="neutral"
          size="md"
          onPress={() => setValue(Math.max(0, onHand))}
        />
      )}
      <SlipSection>
        <LeaderRow muted label={t("known")} value={onHand === null ? t("unknownOffline") : written(onHand)} />
        {difference !== null && (
          <LeaderRow
            strong
            label={t("difference")}
            value={`${difference > 0 ? "+" : ""}${written(difference)}`}
            valueColor={difference < 0 ? colors.crimsonInk : difference > 0 ? colors.success : undefined}
          />
        )}
      </SlipSection>
      <T variant="caption" color={colors.mutedForeground}>
        {t(waiting ? "pendingHint" : "hint")}
      </T>
    </Sheet>
  );
}
