import { useTranslations } from "use-intl";
import { isManufacturingOpen, type ManufacturingComponent, type ManufacturingOrder } from "@/contract/fabrication";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useDates } from "@/core/dates";
import { useQuantity, useSpace } from "@/erp/framework";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipQuantityTotal } from "@/ui/slip/SlipQuantityTotal";
import { colors } from "@/ui/theme";
import { useLackingText, useProductionStatus } from "./data";

export function ProductionSlip({ order }: { order: ManufacturingOrder }) {
  const t = useTranslations("erp.fabrication.detail");
  const space = useSpace();
  const dates = useDates();
  const { reference, product, company, origin, responsible, state, late, dateStart, dateFinished, components } = order;
  const isDone = state === "done";
  const date = dates.short(isDone ? dateFinished : dateStart);
  return (
    <Slip accessibilityLabel={t("slipLabel", { reference, product })}>
      <SlipHeader kind={t("kind")} reference={reference} issuer={company} issuerDetail={`${space}.${SPACE_DOMAIN}`} />
      <SlipDivider />
      <SlipFields>
        <SlipFieldStack>
          <SlipField label={t("product")} value={product} />
          {origin && <SlipField label={t("origin")} value={origin} mono />}
        </SlipFieldStack>
        <SlipFieldStack>
          {date && (
            <SlipField
              num
              label={t(isDone ? "finishedOn" : "startOn")}
              value={date}
              tone={late ? "attention" : undefined}
            />
          )}
          {responsible && <SlipField label={t("responsible")} value={responsible} />}
        </SlipFieldStack>
      </SlipFields>
      {components.length > 0 && (
        <>
          <SlipDivider />
          <SlipSection title={t("components")}>
            {components.map((component) => (
              <ComponentRow key={component.moveId} component={component} state={state} />
            ))}
          </SlipSection>
        </>
      )}
      <SlipDivider solid />
      <Total order={order} />
    </Slip>
  );
}

function ComponentRow({ component, state }: { component: ManufacturingComponent; state: string }) {
  const t = useTranslations("erp.fabrication.detail");
  const number = useQuantity();
  const { product, code, uom, decimals, demand, quantity, picked, available } = component;
  const isDone = state === "done";
  const isOpen = isManufacturingOpen(state);
  const written = (amount: number) => number(amount, decimals);
  const standing = () => {
    if (picked) return t("consumed");
    return available ? t("available") : t("missing", { quantity: written(quantity) });
  };
  return (
    <LeaderRow
      label={product}
      value={written(isDone || (isOpen && picked) ? quantity : demand)}
      valueColor={isOpen && !available ? colors.crimsonInk : undefined}
      detail={dots(
        code,
        uom,
        isOpen && standing(),
        isDone && quantity !== demand && t("planned", { quantity: written(demand) }),
      )}
    />
  );
}

function Total({ order }: { order: ManufacturingOrder }) {
  const t = useTranslations("erp.fabrication.detail");
  const number = useQuantity();
  const status = useProductionStatus()(order);
  const lacking = useLackingText()(order);
  const { state, quantity, producing, produced, uom, decimals, bom } = order;
  const isDone = state === "done";
  const written = (amount: number) => number(amount, decimals);
  return (
    <SlipQuantityTotal
      label={t(isDone ? "produced" : "toProduce")}
      value={written(isDone ? produced : quantity)}
      caption={dots(
        uom,
        isDone && produced !== quantity && t("plannedOf", { quantity: written(quantity) }),
        !isDone && !!producing && t("producing", { quantity: written(producing) }),
        bom && t("bom", { bom }),
      )}
      status={
        <>
          {lacking && <StatusPill label={lacking} tone="attention" />}
          <StatusPill {...status} />
        </>
      }
    />
  );
}
