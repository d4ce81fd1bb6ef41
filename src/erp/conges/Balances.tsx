import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { LeaveBalance, LeaveType } from "@/contract/conges";
import { useQuantity, useTeamFormat } from "@/erp/framework";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { asOne } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";

/** What is left of each kind of leave; nothing where none is counted. */
export function Balances({ types }: { types: LeaveType[] }) {
  const t = useTranslations("erp.conges.home");
  const counted = types.flatMap(({ id, name, balance }) => (balance ? [{ id, name, balance }] : []));
  if (!counted.length) return null;
  return (
    <Section title={t("balances")}>
      <ListGroup inset={16}>
        {counted.map(({ id, name, balance }) => (
          <BalanceLine key={id} name={name} balance={balance} />
        ))}
      </ListGroup>
    </Section>
  );
}

function BalanceLine({ name, balance }: { name: string; balance: LeaveBalance }) {
  const t = useTranslations("erp.conges.balance");
  const quantity = useQuantity();
  const { days, hoursLong } = useTeamFormat();
  const { unit, available } = balance;
  const amount = unit === "hour" ? hoursLong : days;
  const [allocated, taken, requested] = [balance.allocated, balance.taken, balance.requested].map(amount) as [
    string,
    string,
    string,
  ];
  return (
    <View
      {...asOne(t("a11y", { type: name, available: amount(available), allocated, taken, requested }))}
      style={styles.line}
    >
      <View style={styles.head}>
        <T variant="bodyStrong" numberOfLines={2} style={styles.name}>
          {name}
        </T>
        <T variant="kpi">{quantity(available)}</T>
      </View>
      <T variant="caption" color={colors.mutedForeground}>
        {t("available", { unit, allocated })}
      </T>
      <Meter {...balance} />
      <View style={styles.legend}>
        <Key color={colors.primary} text={t("taken", { amount: taken })} />
        {balance.requested > 0 && <Key color={colors.primaryLight} text={t("requested", { amount: requested })} />}
      </View>
    </View>
  );
}

function Meter({ allocated, taken, requested }: LeaveBalance) {
  // More may be taken than was allocated: then the bar is full.
  const rest = Math.max(0, allocated - taken - requested);
  return (
    <View style={styles.meter}>
      <View style={{ flex: taken, backgroundColor: colors.primary }} />
      <View style={{ flex: requested, backgroundColor: colors.primaryLight }} />
      <View style={{ flex: rest }} />
    </View>
  );
}

const Key = ({ color, text }: { color: string; text: string }) => (
  <View style={styles.key}>
    <View style={[styles.dot, { backgroundColor: color }]} />
    <T variant="caption" color={colors.inkSoft}>
      {text}
    </T>
  </View>
);

const styles = StyleSheet.create({
  line: { gap: spacing.xs, padding: spacing.lg },
  head: { flexDirection: "row", alignItems: "baseline", gap: spacing.md },
  name: { flex: 1 },
  meter: {
    flexDirection: "row",
    height: 8,
    marginVertical: spacing.xs,
    borderRadius: 4,
    overflow: "hidden",
    backgroundColor: colors.muted,
  },
  legend: { flexDirection: "row", flexWrap: "wrap", columnGap: spacing.lg, rowGap: spacing.xs },
  key: { flexDirection: "row", alignItems: "center", gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
