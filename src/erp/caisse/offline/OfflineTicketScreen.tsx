import { router, useLocalSearchParams } from "expo-router";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import Receipt from "lucide-react-native/icons/receipt";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import { useTranslations } from "use-intl";
import { useDates } from "@/core/dates";
import { round } from "@/core/round";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { Button } from "@/ui/Button";
import { EmptyState } from "@/ui/EmptyState";
import { Screen } from "@/ui/Screen";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { ChangeLine } from "../payment/PaymentSummary";
import { useCaisseParams } from "../useCaisseParams";
import { type OfflineTicketView, offlineTicketKey, shortTicket } from "./offlineTicket";

/** The ticket of a sale that the phone keeps until the network is back. */
export function OfflineTicketScreen() {
  const t = useTranslations("erp.caisse.offline.ticket");
  const { space, configId } = useCaisseParams();
  const { cle = "" } = useLocalSearchParams<{ cle?: string }>();
  const { items, failed } = useOutbox();
  const ticket = queryClient.getQueryData<OfflineTicketView>(offlineTicketKey(space, cle));
  const title = t("title", { ref: ticket ? shortTicket(ticket.reference) : "" });
  const newSale = {
    label: t("newSale"),
    icon: ShoppingBag,
    onPress: () => router.dismissTo(caisseHref.sale(space, configId)),
  };
  if (!ticket)
    return (
      <Screen back title={title}>
        <EmptyState icon={Receipt} title={t("missing")} action={newSale} />
      </Screen>
    );
  const isWaiting = [...items, ...failed].some(({ id }) => id === cle);
  const { change, currency, rate } = ticket;
  const cdfRate = currency === "USD" ? (rate?.cdfPerUsd ?? null) : null;
  return (
    <Screen
      back
      title={title}
      footer={
        <>
          {change > 0 && <ChangeLine change={change} currency={currency} cdfRate={cdfRate} />}
          <Button size="xl" {...newSale} />
        </>
      }
    >
      <OfflineSlip ticket={ticket} title={title} isWaiting={isWaiting} />
    </Screen>
  );
}

type OfflineSlipProps = { ticket: OfflineTicketView; title: string; isWaiting: boolean };

function OfflineSlip({ ticket, title, isWaiting }: OfflineSlipProps) {
  const t = useTranslations("erp.caisse.offline.ticket");
  const dates = useDates();
  const { format, number } = useMoneyFormat();
  const { reference, company, configName, cashier, partner, currency, total, tax, rate, received, change } = ticket;
  const soldAt = dates.stamp(ticket.soldAt);
  const francs = currency === "USD" && rate?.cdfPerUsd ? round(total * rate.cdfPerUsd, 0) : null;
  return (
    <Slip accessibilityLabel={title}>
      <SlipHeader
        kind={title}
        reference={reference}
        issuer={company || undefined}
        status={
          <StatusPill
            label={t(isWaiting ? "waiting" : "sent")}
            tone={isWaiting ? "attention" : "success"}
            icon={isWaiting ? CloudUpload : undefined}
          />
        }
      />
      <SlipFields>
        <SlipField label={t("date")} value={soldAt} num />
        <SlipField label={t("register")} value={configName} />
      </SlipFields>
      {(cashier || partner) && (
        <SlipFields>
          {cashier && <SlipField label={t("cashier")} value={cashier} />}
          {partner && <SlipField label={t("customer")} value={partner} />}
        </SlipFields>
      )}
      <SlipSection>
        {ticket.lines.map((line, index) => (
          <LeaderRow
            // biome-ignore lint/suspicious/noArrayIndexKey: a ticket never changes
            key={index}
            label={`${number(line.qty, 3)} × ${line.name}${line.discount ? ` (−${number(line.discount)} %)` : ""}`}
            value={format(line.total, currency)}
          />
        ))}
      </SlipSection>
      <SlipDivider />
      <SlipTotal label={t("total")} amount={total} currency={currency} />
      {tax !== 0 && <Small>{t("tax", { amount: format(tax, currency) })}</Small>}
      {francs !== null && rate && (
        <Small>
          {t("rate", { amount: format(francs, "CDF"), date: rate.date.slice(5).split("-").reverse().join("/") })}
        </Small>
      )}
      <SlipDivider />
      <SlipSection>
        <LeaderRow label={t("received")} value={format(received, currency)} />
        <LeaderRow strong label={t("change")} value={format(change, currency)} />
      </SlipSection>
      <SlipNote>{t("mention")}</SlipNote>
    </Slip>
  );
}

const Small = ({ children }: { children: string }) => (
  <T variant="caption" color={colors.mutedForeground} style={{ textAlign: "right" }}>
    {children}
  </T>
);
