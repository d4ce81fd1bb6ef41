import { useQuery } from "@tanstack/react-query";
import Banknote from "lucide-react-native/icons/banknote";
import BookOpen from "lucide-react-native/icons/book-open";
import Landmark from "lucide-react-native/icons/landmark";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import Truck from "lucide-react-native/icons/truck";
import { useTranslations } from "use-intl";
import type { AccountingJournal, AccountingOverview } from "@/contract/facturation";
import { useDates } from "@/core/dates";
import { openScreen, QueryState, RowGroup, useSpace } from "@/erp/framework";
import { usePullRefresh } from "@/offline/reads";
import type { Icon } from "@/ui/icon";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { accountingRead } from "./data";
import { journalAmount } from "./journalAmount";

type JournalType = AccountingJournal["type"];

const GROUPS = {
  treasury: ["bank", "cash"],
  salesPurchases: ["sale", "purchase"],
  others: ["general"],
} satisfies Record<string, JournalType[]>;

const ICONS: Record<JournalType, Icon> = {
  sale: ShoppingBag,
  purchase: Truck,
  bank: Landmark,
  cash: Banknote,
  general: BookOpen,
};

/** The space's books at a glance; nothing is written here. */
export function Accounting() {
  const t = useTranslations("erp.facturation.accounting");
  const dates = useDates();
  const space = useSpace();
  const query = useQuery(accountingRead(space));
  const { onRefresh } = usePullRefresh(query.refetch);
  const { data } = query;
  return (
    <Screen
      back
      title={t("title")}
      titleSize="lg"
      eyebrow={t("eyebrow")}
      lead={data && t("lead", { date: dates.medium(data.asOf) })}
      refreshing={query.isRefetching}
      onRefresh={onRefresh}
    >
      <OfflineBanner readOnly />
      {data ? <Books space={space} books={data} /> : <QueryState query={query} rows={5} />}
    </Screen>
  );
}

function Books({ space, books }: { space: string; books: AccountingOverview }) {
  const t = useTranslations("erp.facturation.accounting");
  const { receivable, payable, journals } = books;
  return (
    <>
      <KpiGrid>
        <Kpi label={t("receivable")} money={receivable} />
        <Kpi label={t("payable")} money={payable} />
      </KpiGrid>
      {Object.entries(GROUPS).map(([group, types]: [string, JournalType[]]) => (
        <RowGroup key={group} title={t(group as keyof typeof GROUPS)}>
          {journals
            .filter(({ type }) => types.includes(type))
            .map((journal) => (
              <JournalRow key={journal.id} space={space} journal={journal} />
            ))}
        </RowGroup>
      ))}
    </>
  );
}

function JournalRow({ space, journal }: { space: string; journal: AccountingJournal }) {
  const t = useTranslations("erp.facturation.accounting");
  const { format } = useMoneyFormat();
  const { id, type, name, code, balance, pending, open, drafts } = journal;
  const amount = journalAmount(journal);
  const isTreasury = type === "bank" || type === "cash";
  const treasuryNote = () => {
    if (!balance) return t("noBalance");
    return pending?.amount ? t("pending", { amount: format(pending.amount, pending.currency) }) : undefined;
  };
  return (
    <ListRow
      icon={ICONS[type]}
      title={name}
      titleLines={2}
      meta={code}
      subtitleLines={3}
      subtitle={open ? t("open", { count: open.count }) : isTreasury ? treasuryNote() : undefined}
      value={amount && format(amount.amount, amount.currency)}
      pill={drafts ? t("drafts", { count: drafts }) : undefined}
      pillTone="neutral"
      onPress={() => openScreen(`/erp/${space}/facturation/comptabilite/${id}`)}
    />
  );
}
