import CloudCheck from "lucide-react-native/icons/cloud-check";
import Send from "lucide-react-native/icons/send";
import { useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useTranslations } from "use-intl";
import { useConnectivity } from "@/offline/connectivity";
import { resumeOutbox } from "@/offline/outbox/phoneOutbox";
import type { JournalEntry, OutboxItem } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { EmptyState } from "@/ui/EmptyState";
import { List } from "@/ui/List";
import { Screen, useGutter } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { InflightRow } from "./InflightRow";
import { OutboxReview, useToReview } from "./OutboxReview";
import { PendingRow } from "./PendingRow";
import { UnreadOutbox } from "./UnreadOutbox";

type Row = { id: string; entry: JournalEntry } | { id: string; item: OutboxItem; isSending: boolean };

const WIDEST = 720;

/** What waits to be sent, in the order in which it will leave. */
export function PendingSendsScreen() {
  const t = useTranslations("app.ui.pending");
  const { online } = useConnectivity();
  const { items, inflight, ready, flushing, leaving, cancel } = useOutbox();
  const toReview = useToReview();
  const gutter = useGutter();
  const { width } = useWindowDimensions();
  const [asked, setAsked] = useState<OutboxItem>(); // stays while the sheet closes over its label
  const [isAsking, setAsking] = useState(false);

  const rows: Row[] = [
    ...inflight.filter(({ outcome }) => !outcome).map((entry) => ({ id: `v${entry.id}`, entry })),
    ...items.map((item) => ({ id: item.id, item, isSending: item.id === leaving })),
  ];
  const ask = (item: OutboxItem) => {
    setAsked(item);
    setAsking(true);
  };
  const confirm = () => {
    if (asked && !cancel(asked.id)) toast.show({ message: t("tooLate"), tone: "danger" });
  };
  const hasRows = rows.length > 0;
  return (
    <Screen back scroll={false}>
      <List<Row>
        data={rows}
        getItemType={(row: Row) => ("entry" in row ? "inflight" : "item")}
        renderItem={({ item: row }: { item: Row }) =>
          "entry" in row ? (
            <InflightRow entry={row.entry} />
          ) : (
            <PendingRow item={row.item} sending={row.isSending} onCancel={ask} />
          )
        }
        ItemSeparatorComponent={Gap}
        ListHeaderComponent={
          <View style={styles.header}>
            <ScreenTitle title={t("title")} lead={hasRows ? t(online ? "leadOnline" : "leadOffline") : undefined} />
            {hasRows && online && !flushing && (
              // "Now": what waits for its next attempt doesn't wait any longer.
              <Button label={t("sendNow")} icon={Send} variant="neutral" size="md" onPress={resumeOutbox} />
            )}
          </View>
        }
        ListEmptyComponent={
          !ready ? (
            <UnreadOutbox title={t("unreadTitle")} body={t("unreadBody")} />
          ) : toReview > 0 ? (
            <OutboxReview />
          ) : (
            <EmptyState icon={CloudCheck} title={t("emptyTitle")} body={t(online ? "emptyBody" : "emptyBodyOffline")} />
          )
        }
        ListFooterComponent={
          hasRows && toReview > 0 ? (
            <View style={styles.refused}>
              <OutboxReview />
            </View>
          ) : null
        }
        contentContainerStyle={{
          paddingHorizontal: Math.max(gutter, (width - WIDEST) / 2),
          paddingBottom: spacing.xxl,
        }}
      />
      <ConfirmSheet
        visible={isAsking}
        onClose={() => setAsking(false)}
        title={t("cancelTitle")}
        message={t("cancelBody", { label: asked?.label ?? "" })}
        confirmLabel={t("cancelConfirm")}
        cancelLabel={t("keep")}
        tone="danger"
        onConfirm={confirm}
      />
    </Screen>
  );
}

const Gap = () => <View style={styles.gap} />;

const styles = StyleSheet.create({
  header: { gap: spacing.lg, paddingBottom: spacing.lg },
  gap: { height: spacing.sm },
  refused: { paddingTop: spacing.xl },
});
