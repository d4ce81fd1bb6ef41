import Archive from "lucide-react-native/icons/archive";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import ClipboardCheck from "lucide-react-native/icons/clipboard-check";
import Receipt from "lucide-react-native/icons/receipt";
import Save from "lucide-react-native/icons/save";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { CAISSE_OFFLINE_REFERENCE } from "@/contract/caisseOffline";
import type { OfflineReviewEntry } from "@/contract/offlineReview";
import { useStatus } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { StatusPill } from "@/ui/StatusPill";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing, type Tone } from "@/ui/theme";
import { useElapsed } from "@/ui/useElapsed";
import { useLeavingRow } from "@/ui/useLeavingRow";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { shortTicket } from "../offline/offlineTicket";
import { useExplanation } from "./useExplanation";
import { useReviewVerbs } from "./useReviewVerbs";

type EntryCardProps = {
  space: string;
  entry: OfflineReviewEntry;
  onDismiss?(entry: OfflineReviewEntry): void; // absent: nothing can be decided here
};

const TONES: Record<OfflineReviewEntry["state"], Tone> = {
  to_review: "attention",
  recorded: "success",
  resolved: "success",
  dismissed: "neutral",
};

/** How an entry can still be recorded: a sale in one of two sessions, a payment as the customer's advance. */
const TARGETS = {
  pos_order: [
    { target: "rescue", text: "recordRescue" },
    { target: "open", text: "recordOpen" },
  ],
  invoice_payment: [{ target: "rescue", text: "recordAdvance" }],
} as const;

export function EntryCard({ space, entry, onDismiss }: EntryCardProps) {
  const t = useTranslations("erp.caisse.review");
  const { format } = useMoneyFormat();
  const elapsed = useElapsed();
  const explanation = useExplanation()(entry);
  const status = useStatus("erp.caisse.review.states", TONES)(entry.state);
  const { kind, state, reference, amount, currency, author, receivedAt, note } = entry;
  const isOpen = state === "to_review";
  const Icon = isOpen ? CircleAlert : kind === "pos_order" ? Receipt : ClipboardCheck;
  const isTicket = kind === "pos_order" && CAISSE_OFFLINE_REFERENCE.test(reference ?? "");
  const heading = isTicket ? t("ticket", { ref: shortTicket(reference!) }) : (reference ?? "—");
  const written = format(amount, currency || "USD");
  return (
    <Card {...(!onDismiss && asOne(say(heading, written, explanation)))}>
      <View style={styles.head}>
        <Icon
          size={iconSize.md}
          strokeWidth={ICON_STROKE}
          color={isOpen ? colors.crimson : colors.primary}
          aria-hidden
        />
        <View style={styles.texts}>
          <View style={styles.title}>
            <T variant="bodyStrong" style={styles.heading}>
              {heading}
            </T>
            <T variant="numLarge">{written}</T>
          </View>
          <T variant="caption" color={colors.mutedForeground}>
            {t("by", { author, when: elapsed(receivedAt) })}
          </T>
          <StatusPill {...status} size="sm" style={styles.pill} />
        </View>
      </View>
      {explanation && (
        <T variant="small" color={isOpen ? colors.crimsonInk : colors.inkSoft}>
          {explanation}
        </T>
      )}
      {note && (
        <T variant="small" color={colors.mutedForeground}>
          {note}
        </T>
      )}
      {onDismiss && <Decisions space={space} entry={entry} onDismiss={onDismiss} />}
    </Card>
  );
}

function Decisions({ space, entry, onDismiss }: Required<EntryCardProps>) {
  const t = useTranslations("erp.caisse.review");
  const { online } = useConnectivity();
  const { id, kind, recordable } = entry;
  const verbs = useReviewVerbs(space, kind);
  const once = useLeavingRow(id);
  const isOff = !online || !!verbs.running;
  const keyOf = (target: string) => `${id}:${target}`;
  const record = (target: string) =>
    verbs.run({
      key: keyOf(target),
      path: `${id}/record`,
      body: { target },
      makes: true,
      record: false,
      done: t("recorded"),
    });
  return (
    <View style={styles.buttons}>
      {recordable ? (
        TARGETS[kind].map(({ target, text }) => (
          <Button
            key={target}
            label={t(text)}
            icon={Save}
            variant="secondary"
            size="md"
            loading={verbs.running === keyOf(target)}
            disabled={isOff}
            onPress={() => once(() => void record(target))}
          />
        ))
      ) : (
        <T variant="small" color={colors.mutedForeground}>
          {t("notRecordable")}
        </T>
      )}
      <Button
        label={t(kind === "invoice_payment" ? "dismissPayment" : "dismiss")}
        icon={Archive}
        variant="ghostDanger"
        size="md"
        disabled={isOff}
        onPress={() => once(() => onDismiss(entry))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  title: { flexDirection: "row", flexWrap: "wrap", justifyContent: "space-between", columnGap: spacing.md },
  heading: { flexShrink: 1 },
  pill: { marginTop: spacing.xs },
  buttons: { gap: spacing.sm },
});
