import { useTranslations } from "use-intl";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import type { StockOperation, StockOperationLine } from "@/contract/stock";
import { useDates } from "@/core/dates";
import { useQuantity, useSpace } from "@/erp/framework";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipQuantityTotal } from "@/ui/slip/SlipQuantityTotal";
import { useOperationStatus } from "./data";
import { mostDecimals } from "./processing";

/** What is given back leaves to a vendor, or comes from a customer. */
const GIVEN_BACK = { incoming: "outgoing", outgoing: "incoming", internal: "internal" } as const;

export function OperationSlip({ operation }: { operation: StockOperation }) {
  const t = useTranslations("erp.stock.operation");
  const space = useSpace();
  const dates = useDates();
  const { code, reference, company, partner, origin, scheduledDate, dateDone, late, state, lines, returnOf } =
    operation;
  const kind = t(`kind.${code}`);
  const party = returnOf ? GIVEN_BACK[code] : code;
  return (
    <Slip accessibilityLabel={t("slipLabel", { kind, reference })}>
      <SlipHeader kind={kind} reference={reference} issuer={company} issuerDetail={`${space}.${SPACE_DOMAIN}`} />
      <SlipDivider />
      <SlipFields>
        <SlipFieldStack>
          <SlipField label={t(`partner.${party}`)} value={partner ?? t("noPartner")} />
          {origin && <SlipField label={t("origin")} value={origin} mono />}
        </SlipFieldStack>
        <SlipFieldStack>
          <SlipField
            num
            label={t("scheduled")}
            value={dates.short(scheduledDate)}
            tone={late ? "attention" : undefined}
          />
          {dateDone && <SlipField num label={t("doneOn")} value={dates.short(dateDone)} />}
        </SlipFieldStack>
      </SlipFields>
      <SlipDivider />
      <SlipSection title={t("items")}>
        {lines.map((line) => (
          <OperationLine key={line.moveId} line={line} isDone={state === "done"} />
        ))}
      </SlipSection>
      <SlipDivider solid />
      <Total operation={operation} />
    </Slip>
  );
}

function OperationLine({ line, isDone }: { line: StockOperationLine; isDone: boolean }) {
  const t = useTranslations("erp.stock.operation");
  const number = useQuantity();
  const { product, code, uom, decimals, demand, quantity, picked } = line;
  const moved = number(quantity, decimals);
  const asked = number(demand, decimals);
  const noteOf = () => {
    if (isDone) return quantity !== demand && t("lineAsked", { quantity: asked });
    if (picked) return t("linePicked");
    return quantity < demand && t("lineReserved", { quantity: moved });
  };
  const openValue = picked ? `${moved} / ${asked}` : asked;
  return <LeaderRow label={product} value={isDone ? moved : openValue} detail={dots(code, uom, noteOf())} />;
}

function Total({ operation }: { operation: StockOperation }) {
  const t = useTranslations("erp.stock.operation");
  const number = useQuantity();
  const status = useOperationStatus()(operation);
  const { state, lines, backorder, returnOf } = operation;
  const total = lines.reduce((sum, { quantity, demand }) => sum + (state === "done" ? quantity : demand), 0);
  const units = new Set(lines.map(({ uom }) => uom));
  return (
    <SlipQuantityTotal
      label={t("totalQuantity")}
      value={number(total, mostDecimals(lines))}
      caption={dots(t("itemsCount", { count: lines.length }), units.size === 1 && lines[0]!.uom)}
      status={
        <>
          {backorder && <StatusPill label={t("isBackorder")} tone="info" />}
          {returnOf && <StatusPill label={t("isReturn")} tone="info" />}
          <StatusPill {...status} />
        </>
      }
    />
  );
}
