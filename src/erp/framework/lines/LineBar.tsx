import Ellipsis from "lucide-react-native/icons/ellipsis";
import Heading from "lucide-react-native/icons/heading";
import PackagePlus from "lucide-react-native/icons/package-plus";
import PenLine from "lucide-react-native/icons/pen-line";
import ScanLine from "lucide-react-native/icons/scan-line";
import StickyNote from "lucide-react-native/icons/sticky-note";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useSheet } from "@/erp/framework/useSheet";
import { Button } from "@/ui/Button";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { IconButton } from "@/ui/IconButton";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import type { EditorLine } from "./lineValues";

type LineBarProps = {
  allow?: { label?: boolean; section?: boolean; note?: boolean };
  isPriced: boolean;
  isFull: boolean;
  max: number;
  isScanning: boolean; // or looking for what was scanned
  onAdd(): void;
  onScan(): void;
  onNew(kind: Exclude<EditorLine["kind"], "product">): void;
};

/** Under the lines: ways to add one. In a full document a product can still be added to its own line. */
export function LineBar({ allow = {}, isPriced, isFull, max, isScanning, onAdd, onScan, onNew }: LineBarProps) {
  const t = useTranslations("app.form.lines");
  const texts = useSheet();
  const rows = [
    allow.section && { key: "section", title: t("section"), icon: Heading, onPress: () => onNew("section") },
    allow.note && { key: "note", title: t("note"), icon: StickyNote, onPress: () => onNew("note") },
  ].filter((row) => !!row);
  return (
    <View style={styles.bar}>
      <View style={styles.row}>
        <Button label={t("add")} icon={PackagePlus} variant="neutral" onPress={onAdd} style={styles.add} />
        <IconButton icon={ScanLine} label={t("scan")} variant="tinted" disabled={isScanning} onPress={onScan} />
        {rows.length > 0 && (
          <IconButton
            icon={Ellipsis}
            label={t("sectionNote")}
            variant="outline"
            disabled={isFull}
            onPress={() => texts.open()}
          />
        )}
      </View>
      {allow.label && isPriced && (
        <Button label={t("label")} icon={PenLine} variant="neutral" disabled={isFull} onPress={() => onNew("label")} />
      )}
      {isFull && (
        <T variant="small" color={colors.mutedForeground}>
          {t("max", { max })}
        </T>
      )}
      <ChoiceSheet visible={texts.visible} onClose={texts.onClose} title={t("sectionNote")} rows={rows} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: spacing.sm },
  row: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  add: { flex: 1 },
});
