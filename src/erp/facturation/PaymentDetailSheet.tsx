import Landmark from "lucide-react-native/icons/landmark";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import User from "lucide-react-native/icons/user";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { PaymentItem } from "@/contract/facturation";
import { useDates } from "@/core/dates";
import { openRecord, type SheetState, useErpContext } from "@/erp/framework";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Money } from "@/ui/Money";
import { Section } from "@/ui/Section";
import { Sheet } from "@/ui/Sheet";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { useInvoiceStatus, usePaymentStatus } from "./data";

/** A payment, and the way to the invoices that it settles and to its customer. */
export function PaymentDetailSheet({ space, sheet }: { space: string; sheet: SheetState<PaymentItem> }) {
  const t = useTranslations("erp.facturation.payments");
  const { visible, onClose, subject: payment } = sheet;
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={payment?.reference ?? t("draftTitle")}
      description={payment?.partner?.name ?? t("noPartner")}
    >
      {payment && <PaymentDetail space={space} payment={payment} onLeave={onClose} />}
    </Sheet>
  );
}

function PaymentDetail({ space, payment, onLeave }: { space: string; payment: PaymentItem; onLeave(): void }) {
  const t = useTranslations("erp.facturation.payments");
  const dates = useDates();
  const statusOf = usePaymentStatus();
  const hasContacts = useErpContext(space).data?.builtins.includes("contacts");
  const { date, journal, method, memo, amount, state, matched, partner } = payment;
  const facts = { date: dates.short(date), journal, method, memo };
  const open = (name: "invoice" | "contact", id: number) => {
    onLeave();
    openRecord(space, name, id);
  };
  return (
    <>
      <View style={styles.head}>
        <StatusPill {...statusOf(payment)} />
        <Money {...amount} size="kpi" />
      </View>
      <View style={styles.facts}>
        {(["date", "journal", "method", "memo"] as const).map((name) => {
          const value = facts[name];
          return value ? <LeaderRow key={name} label={t(name)} value={value} /> : null;
        })}
      </View>
      {state === "posted" && <MatchedNote matched={matched} />}
      <SettledInvoices payment={payment} onOpen={(id) => open("invoice", id)} />
      {partner && hasContacts && (
        <ListGroup>
          <ListRow
            icon={User}
            title={t("openCustomer")}
            subtitle={partner.name}
            onPress={() => open("contact", partner.id)}
          />
        </ListGroup>
      )}
    </>
  );
}

function MatchedNote({ matched }: { matched: boolean }) {
  const t = useTranslations("erp.facturation.payments");
  const color = matched ? colors.success : colors.mutedForeground;
  return (
    <View style={styles.note}>
      <Landmark size={iconSize.sm} strokeWidth={ICON_STROKE} color={color} aria-hidden />
      <T variant="small" color={color} style={styles.noteText}>
        {t(matched ? "matchedHint" : "unmatchedHint")}
      </T>
    </View>
  );
}

function SettledInvoices({ payment, onOpen }: { payment: PaymentItem; onOpen(id: number): void }) {
  const t = useTranslations("erp.facturation.payments");
  const statusOf = useInvoiceStatus();
  return (
    <Section title={t("invoices")}>
      {payment.invoices.length ? (
        <ListGroup>
          {payment.invoices.map(({ id, reference, status }) => {
            const { label, tone } = statusOf({ status });
            return (
              <ListRow
                key={id}
                icon={ReceiptText}
                title={reference ?? t("draftInvoice")}
                titleLines={2}
                pill={label}
                pillTone={tone}
                onPress={() => onOpen(id)}
              />
            );
          })}
        </ListGroup>
      ) : (
        <T variant="small" color={colors.mutedForeground}>
          {t("noInvoices")}
        </T>
      )}
    </Section>
  );
}

const styles = StyleSheet.create({
  head: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "flex-start",
    justifyContent: "space-between",
    gap: spacing.sm,
  },
  facts: { gap: spacing.sm },
  note: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  noteText: { flex: 1 },
});
