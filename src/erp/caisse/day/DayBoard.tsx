import Receipt from "lucide-react-native/icons/receipt";
import { useTranslations } from "use-intl";
import type { CaisseDayBoard, CaisseTopProduct } from "@/contract/caisse";
import { Card } from "@/ui/Card";
import { EmptyState } from "@/ui/EmptyState";
import { FilterChips } from "@/ui/FilterChips";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { Section } from "@/ui/Section";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { PaymentTotals } from "../PaymentTotals";
import { Gaps } from "./Gaps";
import { HourBars } from "./HourBars";

export type Ranking = "amount" | "qty";
type RankingProps = { ranking: Ranking; onRanking(by: Ranking): void };

export function DayBoard({ board, ...ranking }: RankingProps & { board: CaisseDayBoard }) {
  const t = useTranslations("erp.caisse.day");
  const { number } = useMoneyFormat();
  const { orders, sales, average, discounts, hours, truncated, payments, topByAmount, topByQty, sessions } = board;
  if (!orders)
    return (
      <>
        <EmptyState icon={Receipt} title={t("emptyTitle")} body={t("emptyBody")} />
        {sessions.length > 0 && <Gaps board={board} />}
      </>
    );
  return (
    <>
      <KpiGrid>
        <Kpi label={t("sales")} money={sales} />
        <Kpi label={t("tickets")} value={number(orders)} caption={t("ticketsCaption")} />
        <Kpi label={t("average")} money={average ?? undefined} />
        <Kpi label={t("discounts")} money={discounts.amount} caption={t("lines", { count: discounts.lines })} />
      </KpiGrid>
      <Section title={t("byHour")}>
        <Card>
          <HourBars key={`${board.configId} ${board.date}`} hours={hours} />
          {truncated && (
            <T variant="caption" color={colors.mutedForeground}>
              {t("truncated")}
            </T>
          )}
        </Card>
      </Section>
      <PaymentTotals title={t("payments")} payments={payments} />
      {topByAmount.length + topByQty.length > 0 && (
        <Top {...ranking} products={{ amount: topByAmount, qty: topByQty }[ranking.ranking]} />
      )}
      <Gaps board={board} />
    </>
  );
}

const isPiece = (uom: string | null) => !uom || /^unit/i.test(uom.normalize("NFD"));

function Top({ products, ranking, onRanking }: RankingProps & { products: CaisseTopProduct[] }) {
  const t = useTranslations("erp.caisse.day");
  const { format, number } = useMoneyFormat();
  return (
    <Section title={t("top")}>
      <FilterChips
        label={t("topLabel")}
        value={ranking}
        onChange={onRanking}
        options={[
          { value: "amount", label: t("byAmount") },
          { value: "qty", label: t("byQty") },
        ]}
      />
      <Card>
        {products.map(({ productId, name, qty, uom, amount }, index) => (
          <LeaderRow
            key={productId}
            label={`${index + 1}. ${name}`}
            quantity={isPiece(uom) ? number(qty, 3) : `${number(qty, 3)} ${uom}`}
            value={format(amount.amount, amount.currency)}
          />
        ))}
      </Card>
    </Section>
  );
}
