import { router } from "expo-router";
import PackageCheck from "lucide-react-native/icons/package-check";
import ScanLine from "lucide-react-native/icons/scan-line";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { BackorderSheet, StateScreen, useQuantity } from "@/erp/framework";
import { useLatest } from "@/erp/framework/useLatest";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { List } from "@/ui/List";
import { Screen, useGutter } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useOperation } from "./data";
import { ProcessHead } from "./ProcessHead";
import { ProcessLine } from "./ProcessLine";
import { doneLines, everything, mostDecimals, progressOf } from "./processing";
import { DraftContext, useProcessingDraft } from "./useProcessingDraft";
import { useScanToProcess } from "./useScanToProcess";
import { useValidation } from "./useValidation";

/** What was really received, delivered or moved: typed or scanned line by line, then validated. */
export function OperationProcess() {
  const t = useTranslations("erp.stock.process");
  const errors = useTranslations("errors");
  const number = useQuantity();
  const gutter = useGutter();
  const { online } = useConnectivity();
  const record = useOperation();
  const { space, id, data: operation } = record;
  const { draft, change, replace } = useProcessingDraft(space, id);
  // To the operation, even where the app was restarted here and nothing lies beneath.
  const leave = () => router.dismissTo(`/erp/${space}/stock/operations/${id}`);
  const { validate, finishing, running, isDone } = useValidation(record, leave, () => replace(undefined));
  const scan = useScanToProcess(operation?.lines ?? [], draft, change);
  const setQuantity = useLatest((moveId: number, quantity: number) => change({ [moveId]: quantity }));
  if (!operation) return <StateScreen record={record} label={t("title")} />;
  // One that was just validated here shows until the screen has left.
  if (!operation.canProcess && !running && !isDone) {
    const closed = { icon: PackageCheck, title: t("closedTitle"), body: errors("stock_operation_closed") };
    return <StateScreen record={record} label={t("title")} closed={closed} />;
  }

  const { code, lines } = operation;
  const isNothing = progressOf(lines, draft).done <= 0;
  const note = online ? isNothing && t("nothingYet") : t("offline");
  return (
    <DraftContext value={draft}>
      <Screen
        back={leave}
        scroll={false}
        actions={<IconButton icon={ScanLine} variant="tinted" label={t("scan")} disabled={!!running} onPress={scan} />}
        footer={
          <>
            <Button
              label={t(`validate.${code}`)}
              icon={PackageCheck}
              size="xl"
              loading={running === "ask"}
              disabled={!online || isNothing || !!running}
              onPress={() => validate(doneLines(lines, draft), "ask")}
            />
            {note && (
              <T variant="caption" color={colors.mutedForeground} style={styles.note}>
                {note}
              </T>
            )}
          </>
        }
      >
        <List
          data={lines.map((line) => ({ id: line.moveId, line, disabled: !!running }))}
          recycleItems={false} // a field that takes another line's place would keep what was typed
          estimatedItemSize={170}
          renderItem={({ item: { line, disabled } }) => (
            <View style={[styles.line, { paddingHorizontal: gutter }]}>
              <ProcessLine line={line} disabled={disabled} onChange={setQuantity} />
            </View>
          )}
          ListHeaderComponent={
            <View style={[styles.header, { paddingHorizontal: gutter }]}>
              <ProcessHead
                operation={operation}
                draft={draft}
                disabled={!!running}
                onScan={scan}
                onFill={() => replace(everything(lines))}
              />
            </View>
          }
          contentContainerStyle={styles.content}
        />
      </Screen>
      <BackorderSheet
        sheet={finishing}
        title={t("backorderTitle")}
        message={t("backorderMessage")}
        missing={(finishing.subject ?? []).map(({ moveId, product, missing, uom }) => ({
          key: moveId,
          label: product,
          value: `${number(missing, Math.max(2, mostDecimals(lines)))} ${uom}`,
        }))}
        busy={running}
        onChoose={(choice) => validate(doneLines(lines, draft), choice)}
      />
    </DraftContext>
  );
}

const styles = StyleSheet.create({
  content: { width: "100%", maxWidth: 720, alignSelf: "center", paddingBottom: spacing.xl },
  header: { gap: spacing.lg, paddingBottom: spacing.lg },
  line: { paddingBottom: spacing.sm },
  note: { textAlign: "center" },
});
