import TicketPercent from "lucide-react-native/icons/ticket-percent";
import Undo2 from "lucide-react-native/icons/undo-2";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseDayBoard } from "@/contract/caisse";
import type { Money } from "@/contract/fields";
import { dayOf, timeOf, useDates } from "@/core/dates";
import { Card } from "@/ui/Card";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { asOne, dots, say } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useCaisseParams } from "../useCaisseParams";
import { useDrawer } from "../useDrawer";

/** Where money may be missing: in the drawers, in discounts and in refunds. */
export function Gaps({ board }: { board: CaisseDayBoard }) {
  const t = useTranslations("erp.caisse.day");
  const { date, orders, cashControl, sessions } = board;
  return (
    <Section title={t("gaps")}>
      {cashControl ? (
        sessions.map((session) => <SessionGap key={session.id} day={date} session={session} />)
      ) : (
        <Card>
          <T variant="small">{t("noCashControl")}</T>
        </Card>
      )}
      {orders > 0 && <GivenAway board={board} />}
    </Section>
  );
}

function GivenAway({ board: { discounts, refunds } }: { board: CaisseDayBoard }) {
  const t = useTranslations("erp.caisse.day");
  const { format, cdf } = useMoneyFormat();
  const shown = (money: Money) => ({
    value: format(money.amount, money.currency),
    valueCaption: cdf(money),
    valueCaptionMono: true,
  });
  const saved = shown(discounts.amount);
  const returned = shown(refunds.amount);
  return (
    <ListGroup>
      <ListRow
        icon={TicketPercent}
        title={t("discounts")}
        subtitle={t("lines", { count: discounts.lines })}
        {...saved}
        accessibilityLabel={t("discountLines", { count: discounts.lines, amount: saved.value })}
      />
      <ListRow
        icon={Undo2}
        title={t("refunds")}
        subtitle={t("ticketCount", { count: refunds.orders })}
        {...returned}
        accessibilityLabel={t("refundLines", { count: refunds.orders, amount: returned.value })}
      />
    </ListGroup>
  );
}

type SessionGapProps = { day: string; session: CaisseDayBoard["sessions"][number] };

function SessionGap({ day, ...props }: SessionGapProps) {
  const t = useTranslations("erp.caisse.day");
  const { digits } = useDates();
  const { format: money, cdf } = useMoneyFormat();
  const { session } = useDrawer(useCaisseParams().space, props.session);
  const { name, userName, startAt, stopAt, expectedCash, countedCash } = session;
  const moment = (instant: string | null) => {
    if (!instant) return undefined;
    const time = timeOf(instant);
    return dayOf(instant) === day ? time : `${digits(instant)} ${time}`;
  };
  const span = [moment(startAt), moment(stopAt)].filter(Boolean).join(" – ");
  const verdict = useVerdict()(session);
  return (
    <Card>
      <View {...asOne(say(name, userName, span, verdict?.spoken))} style={styles.head}>
        <View style={styles.texts}>
          <T variant="mono">{name}</T>
          <T variant="caption" color={colors.mutedForeground}>
            {dots(userName, span)}
          </T>
        </View>
        {verdict && (
          <T variant="smallStrong" color={verdict.color} style={styles.verdict}>
            {verdict.shown}
          </T>
        )}
      </View>
      {expectedCash && (
        <LeaderRow
          label={t("cashExpected")}
          detail={cdf(expectedCash)}
          value={money(expectedCash.amount, expectedCash.currency)}
        />
      )}
      {countedCash && (
        <LeaderRow
          label={t("cashCounted")}
          detail={cdf(countedCash)}
          value={money(countedCash.amount, countedCash.currency)}
        />
      )}
    </Card>
  );
}

type Verdict = { shown: ReactNode; spoken: string; color: string };

/** What a session's drawer says; nothing where its cash was not counted. */
function useVerdict() {
  const t = useTranslations("erp.caisse.day");
  const { format } = useMoneyFormat();
  return ({ state, difference }: SessionGapProps["session"]): Verdict | undefined => {
    const plain = (key: "sessionOpen" | "even", color: string) => ({ shown: t(key), spoken: t(key), color });
    if (state !== "closed") return plain("sessionOpen", colors.mutedForeground);
    if (!difference) return undefined;
    if (difference.amount === 0) return plain("even", colors.success);
    const key = difference.amount < 0 ? "short" : "over";
    const amount = format(Math.abs(difference.amount), difference.currency);
    const color = key === "short" ? colors.crimsonInk : colors.foreground;
    const figure = (part: ReactNode) => (
      <T variant="num" color={color}>
        {part}
      </T>
    );
    return {
      shown: t.rich(key, { amount, m: figure }),
      spoken: t.markup(key, { amount, m: (part) => part }),
      color,
    };
  };
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  verdict: { maxWidth: "55%", textAlign: "right" },
});
