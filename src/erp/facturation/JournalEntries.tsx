import BookOpen from "lucide-react-native/icons/book-open";
import { useTranslations } from "use-intl";
import type { AccountingEntry, AccountingJournal } from "@/contract/facturation";
import { useDates } from "@/core/dates";
import { ListFallback, NotFound, openRecord, RowList, useList, useRouteId, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { journalEntryList } from "./data";
import { journalAmount } from "./journalAmount";

/** The entries of one journal. Those that are a customer's document lead to it. */
export function JournalEntries() {
  const t = useTranslations("erp.facturation.accounting");
  const space = useSpace();
  const id = useRouteId("journal");
  const list = useList(journalEntryList(space, id));
  if (!id)
    return (
      <Screen back>
        <NotFound />
      </Screen>
    );
  return (
    <Screen back scroll={false}>
      <RowList
        list={list}
        inset={16}
        loading={t("entries")}
        header={<JournalTitle journal={list.first?.journal} />}
        fallback={
          <ListFallback query={list.query} avatar={false} empty={{ icon: BookOpen, title: t("entriesEmpty") }} />
        }
      >
        {(entry) => <EntryRow space={space} entry={entry} />}
      </RowList>
    </Screen>
  );
}

function JournalTitle({ journal }: { journal?: AccountingJournal }) {
  const t = useTranslations("erp.facturation.accounting");
  const { format } = useMoneyFormat();
  if (!journal) return <ScreenTitle eyebrow={t("entries")} title={t("entries")} />;
  const { code, type, name, open } = journal;
  const amount = journalAmount(journal);
  return (
    <ScreenTitle
      eyebrow={dots(code, t.has(`types.${type}`) && t(`types.${type}`))}
      title={name}
      lead={amount && dots(format(amount.amount, amount.currency), open && t("open", { count: open.count }))}
    />
  );
}

const CUSTOMER_DOCUMENTS = ["out_invoice", "out_refund"];
const MINUS = "\u2212";

function EntryRow({ space, entry }: { space: string; entry: AccountingEntry }) {
  const t = useTranslations("erp.facturation.accounting");
  const dates = useDates();
  const { format } = useMoneyFormat();
  const { id, partner, reference, date, amount, direction, state, moveType } = entry;
  const written = format(amount.amount, amount.currency);
  return (
    <ListRow
      title={partner ?? reference ?? t("draft")}
      meta={dots(reference, dates.list(date, dates.short)) || undefined}
      value={direction === "out" ? MINUS + written : written}
      pill={state === "draft" || state === "cancel" ? t(state) : undefined}
      pillTone="neutral"
      onPress={CUSTOMER_DOCUMENTS.includes(moveType) ? () => openRecord(space, "invoice", id) : undefined}
    />
  );
}
