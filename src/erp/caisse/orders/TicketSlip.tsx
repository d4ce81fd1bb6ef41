import { useFormatter, useTranslations } from "use-intl";
import type { CaisseOrder } from "@/contract/caisse";
import type { Money } from "@/contract/fields";
import { useDates } from "@/core/dates";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useOrderStatus } from "../status";
import { shortRef } from "./shortRef";

const NONE = "—";
/** An order without a number of its own bears a stroke. */
export const orderNumber = ({ name }: Pick<CaisseOrder, "name">): string | undefined =>
  name && name !== "/" ? name : undefined;

/** An order as the paper that the customer gets: a receipt, or the bill of a table. */
export function TicketSlip({ order }: { order: CaisseOrder }) {
  const t = useTranslations("erp.caisse.ticket");
  const { format } = useMoneyFormat();
  const { state, company, partner, table, total, tax, payments, customerCount, trackingNumber } = order;
  const sum = ({ amount, currency }: Money) => format(amount, currency);
  const kind = t(state === "draft" ? "bill" : "receipt");
  const reference = orderNumber(order) ?? shortRef(order.reference) ?? "";
  const status = useOrderStatus()(state);
  const about = dots(
    customerCount > 0 && t("guests", { count: customerCount }),
    trackingNumber && t("tracking", { number: trackingNumber }),
  );
  return (
    <Slip accessibilityLabel={say(`${kind} ${reference}`, sum(total), status.label)}>
      <SlipHeader
        kind={kind}
        reference={reference}
        issuer={company.name}
        issuerDetail={company.address?.split(" · ").join("\n")}
      />
      <SlipDivider />
      <SlipFields>
        <SlipFieldStack>
          <SlipField label={t("customer")} value={partner?.name ?? NONE} />
          {table ? (
            <SlipField label={t("table")} value={table.name} />
          ) : (
            <SlipField label={t("register")} value={order.config.name} />
          )}
        </SlipFieldStack>
        <SlipFieldStack>
          <SlipField label={t("date")} value={useTicketDate()(order.date)} num />
          <SlipField label={t("cashier")} value={order.cashier} />
        </SlipFieldStack>
      </SlipFields>
      <SlipDivider />
      <Lines order={order} sum={sum} />
      {tax.amount !== 0 && (
        <SlipSection>
          <LeaderRow muted label={t("tax")} value={sum(tax)} />
        </SlipSection>
      )}
      {payments.length > 0 && (
        <>
          <SlipDivider />
          <SlipSection title={t("payments")}>
            {payments.map(({ id, method, amount, isChange }) => (
              <LeaderRow
                key={id}
                muted
                label={isChange ? t("changeGiven") : method}
                value={sum(isChange ? { ...amount, amount: Math.abs(amount.amount) } : amount)}
              />
            ))}
          </SlipSection>
        </>
      )}
      <SlipDivider solid />
      <SlipTotal label={t("total")} {...total} caption={about || undefined} status={<StatusPill {...status} />} />
    </Slip>
  );
}

function Lines({ order, sum }: { order: CaisseOrder; sum(money: Money): string }) {
  const t = useTranslations("erp.caisse.ticket");
  const { number } = useMoneyFormat();
  return (
    <SlipSection title={t("lines")}>
      {order.lines.map(({ id, name, qty, total, discount, note }) => (
        <LeaderRow
          key={id}
          label={name}
          quantity={number(qty, 3)}
          value={sum(total)}
          detail={dots(!!discount && `−${number(discount)} %`, note) || undefined}
        />
      ))}
    </SlipSection>
  );
}

/** The day, and the time under it. */
function useTicketDate() {
  const format = useFormatter();
  const { short } = useDates();
  return (instant: string): string => {
    const time = format.dateTime(new Date(instant), { hour: "2-digit", minute: "2-digit" });
    return `${short(instant)}\n${time}`;
  };
}
