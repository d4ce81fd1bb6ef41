import CalendarClock from "lucide-react-native/icons/calendar-clock";
import Users from "lucide-react-native/icons/users";
import { useTranslations } from "use-intl";
import type { PayrollContract } from "@/contract/employes";
import { useDates } from "@/core/dates";
import { RowGroup, useGroupTexts } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { Slip, SlipDivider } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { CONTRACT_TONES } from "./data";

/** An employee's contract, for whom the space lets see it. */
export function Payroll({ name, contract }: { name: string; contract: PayrollContract | null }) {
  const t = useTranslations("erp.employes.detail");
  const states = useGroupTexts("erp.employes.contractStates");
  const dates = useDates();
  if (!contract)
    return (
      <RowGroup title={t("payroll")}>
        <ListRow icon={Users} title={t("noContract")} subtitle={t("noContractHint")} />
      </RowGroup>
    );
  const { reference, state, dateStart, dateEnd, contractType, schedule, wage } = contract;
  return (
    <Section title={t("payroll")}>
      <Slip accessibilityLabel={t("contractA11y", { reference, employee: name })}>
        <SlipHeader kind={t("contract")} reference={reference} date={dates.medium(dateStart) || undefined} />
        <SlipDivider />
        <SlipFields>
          <SlipFieldStack>
            <SlipField num label={t("start")} value={dates.medium(dateStart) || "—"} />
            <SlipField num label={t("end")} value={dates.medium(dateEnd) || t("noEnd")} />
          </SlipFieldStack>
          <SlipFieldStack>
            <SlipField label={t("contractType")} value={contractType || "—"} />
            <SlipField label={t("schedule")} value={schedule || "—"} />
          </SlipFieldStack>
        </SlipFields>
        <SlipDivider solid />
        <SlipTotal
          label={t("wage")}
          {...wage}
          status={<StatusPill icon={CalendarClock} label={states(state) ?? ""} tone={CONTRACT_TONES[state]} />}
        />
      </Slip>
    </Section>
  );
}
