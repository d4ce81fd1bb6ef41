import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import Inbox from "lucide-react-native/icons/inbox";
import { useTranslations } from "use-intl";
import type { OfflineReviewEntry, OfflineReviewKind, OfflineReviewList } from "@/contract/offlineReview";
import { offlineReviewRead, QueryState, useSheet, useSpace } from "@/erp/framework";
import { usePullRefresh } from "@/offline/reads";
import { EmptyState } from "@/ui/EmptyState";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { DismissSheet } from "./DismissSheet";
import { EntryCard } from "./EntryCard";

/** Money taken without a network that the space could not book, and what becomes of it. */
export function OfflineReviewScreen() {
  const t = useTranslations("erp.caisse.review");
  const space = useSpace();
  const { type } = useLocalSearchParams();
  const kind: OfflineReviewKind = type === "paiements" ? "invoice_payment" : "pos_order";
  const query = useQuery(offlineReviewRead(space, kind));
  const pull = usePullRefresh(query.refetch);
  const { data } = query;
  return (
    <Screen
      back
      title={t("title")}
      titleSize="lg"
      lead={t(kind === "invoice_payment" ? "leadPayments" : "lead")}
      {...pull}
    >
      <OfflineBanner readOnly />
      {data ? <Entries space={space} list={data} /> : <QueryState query={query} rows={3} />}
    </Screen>
  );
}

function Entries({ space, list }: { space: string; list: OfflineReviewList }) {
  const t = useTranslations("erp.caisse.review");
  const dismissing = useSheet<OfflineReviewEntry>();
  const { canReview, toReview, toCheck, mine } = list;
  const shown = canReview ? [...toReview, ...toCheck] : mine;
  const cards = (entries: OfflineReviewEntry[], onDismiss?: (entry: OfflineReviewEntry) => void) =>
    entries.map((entry) => <EntryCard key={entry.id} space={space} entry={entry} onDismiss={onDismiss} />);
  return (
    <>
      {!shown.length && <EmptyState icon={Inbox} title={t("empty")} body={t("emptyBody")} />}
      {canReview && toReview.length > 0 && <Section title={t("toReview")}>{cards(toReview, dismissing.open)}</Section>}
      {canReview && toCheck.length > 0 && (
        <Section title={t("toCheck")} description={t("toCheckHint")}>
          {cards(toCheck)}
        </Section>
      )}
      {!canReview && mine.length > 0 && <Section title={t("mine")}>{cards(mine)}</Section>}
      <DismissSheet space={space} sheet={dismissing} />
    </>
  );
}
