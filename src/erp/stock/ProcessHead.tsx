import ListChecks from "lucide-react-native/icons/list-checks";
import ScanLine from "lucide-react-native/icons/scan-line";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { StockOperation } from "@/contract/stock";
import { useQuantity } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { asOne, dots } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { mostDecimals, type ProcessingDraft, progressOf } from "./processing";

type ProcessHeadProps = {
  operation: StockOperation;
  draft: ProcessingDraft;
  disabled: boolean;
  onScan: () => void;
  onFill: () => void;
};

/** Which operation it is, how far it is, and what counts faster than typing. */
export function ProcessHead({ operation, draft, disabled, onScan, onFill }: ProcessHeadProps) {
  const t = useTranslations("erp.stock.process");
  const kinds = useTranslations("erp.stock.operation.kind");
  const number = useQuantity();
  const { code, reference, partner, lines } = operation;
  const progress = progressOf(lines, draft);
  const decimals = mostDecimals(lines);
  const done = number(progress.done, decimals);
  const demand = number(progress.demand, decimals);
  return (
    <>
      <ScreenTitle eyebrow={dots(kinds(code), reference)} title={t(`heading.${code}`)} lead={partner ?? undefined} />
      {/* Offline it would promise that all leaves by itself; the footer says what is true here. */}
      <OfflineBanner offline={null} />
      <View {...asOne(t("progress", { ...progress, done, demand }))} style={styles.summary}>
        <T variant="total">{`${done} / ${demand}`}</T>
        <T variant="caption" color={colors.mutedForeground}>
          {t("progressCaption", progress)}
        </T>
      </View>
      <View style={styles.buttons}>
        <Button
          label={t("scanButton")}
          icon={ScanLine}
          variant="outline"
          disabled={disabled}
          onPress={onScan}
          style={styles.button}
        />
        <Button
          label={t("fillAll")}
          icon={ListChecks}
          variant="neutral"
          disabled={disabled}
          onPress={onFill}
          style={styles.button}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  summary: { ...surface, padding: spacing.lg, gap: spacing.xxs },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  button: { flexGrow: 1, flexShrink: 1 },
});
