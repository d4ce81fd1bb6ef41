import { memo, type ReactNode } from "react";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import type { DocumentLine, Money } from "@/contract/fields";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { T } from "@/ui/T";
import { colors, type Tone } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import type { Status } from "./useStatus";

type DatedField = { label: string; value: string; isWords?: boolean; tone?: Tone }; // one without a value doesn't show

type DocumentSlipProps = {
  spoken?: string; // kind, reference and party
  kind: string;
  reference?: string | null;
  issuer?: { name: string; detail?: string | null };
  partyLabel: string;
  party: string;
  status: Status;
  dates: DatedField[];
  lines: DocumentLine[];
  linesTitle?: string;
  untaxed: Money;
  untaxedLabel: string;
  taxes: { label: string; amount: Money }[];
  total: Money;
  totalLabel: string;
  after?: ReactNode; // right after the total
  note?: string;
};

/** A commercial document as its paper. Every amount comes computed. */
export function DocumentSlip(props: DocumentSlipProps) {
  const { kind, reference, issuer, partyLabel, party, status, dates, lines, linesTitle, after, note } = props;
  const { untaxed, untaxedLabel, taxes, total, totalLabel } = props;
  const { format } = useMoneyFormat();
  const sum = ({ amount, currency }: Money) => format(amount, currency);
  return (
    <Slip accessibilityLabel={props.spoken ?? say(kind, reference, party)}>
      <SlipHeader
        kind={kind}
        reference={reference ?? undefined}
        issuer={issuer?.name}
        issuerDetail={issuer?.detail ?? undefined}
      />
      <SlipDivider />
      <SlipFields>
        <SlipField label={partyLabel} value={party} />
        <SlipFieldStack>
          {dates
            .filter(({ value }) => value)
            .map(({ label, value, isWords, tone }) => (
              <SlipField key={label} label={label} value={value} num={!isWords} tone={tone} />
            ))}
        </SlipFieldStack>
      </SlipFields>
      {lines.length > 0 && (
        <>
          <SlipDivider />
          <SlipSection title={linesTitle}>
            {lines.map((line) => (
              <SlipLine key={line.id} line={line} />
            ))}
          </SlipSection>
        </>
      )}
      <SlipDivider />
      <View style={{ gap: 8 }}>
        <LeaderRow muted label={untaxedLabel} value={sum(untaxed)} />
        {taxes.map(({ label, amount }) => (
          <LeaderRow key={label} muted label={label} value={sum(amount)} />
        ))}
      </View>
      <SlipDivider solid />
      <SlipTotal
        label={totalLabel}
        amount={total.amount}
        currency={total.currency}
        amountCdf={total.amountCdf}
        status={status.label && <StatusPill {...status} />}
      />
      {after}
      {note && <SlipNote>{note}</SlipNote>}
    </Slip>
  );
}

const SlipLine = memo(function SlipLine({ line }: { line: DocumentLine }) {
  const t = useTranslations("erp.ventes.line");
  const { format, number } = useMoneyFormat();
  const { kind, label, quantity, detail, discount, subtotal } = line;
  if (kind === "section")
    return (
      <T variant="overline" color={colors.mutedForeground} role="heading" aria-level={3}>
        {label}
      </T>
    );
  if (kind === "note")
    return (
      <T variant="caption" color={colors.mutedForeground}>
        {label}
      </T>
    );
  return (
    <LeaderRow
      label={label}
      quantity={number(quantity, 3)}
      value={format(subtotal.amount, subtotal.currency)}
      detail={dots(detail, !!discount && `${t("discount")} −${number(discount)} %`) || undefined}
    />
  );
});
