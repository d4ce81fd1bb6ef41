import Banknote from "lucide-react-native/icons/banknote";
import FileText from "lucide-react-native/icons/file-text";
import { useTranslations } from "use-intl";
import type { PayrollPage } from "@/contract/employes";
import { useDates } from "@/core/dates";
import { ListScreen, openRecord, useErpContext, useGroupTexts, useList, useSpace } from "@/erp/framework";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { ListRow } from "@/ui/ListRow";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { CONTRACT_TONES, payrollList } from "./data";

/** Contracts and what they cost each month, to be read only. */
export function PayrollScreen() {
  const t = useTranslations("erp.employes");
  const states = useGroupTexts("erp.employes.contractStates");
  const space = useSpace();
  const list = useList(payrollList(space));
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  return (
    <ListScreen
      list={list}
      texts="erp.employes.payroll"
      icon={FileText}
      readOnly
      denied={{ icon: Banknote, title: t("shared.noAccessTitle"), body: t("payroll.noAccess") }}
      words={{ eyebrow: t("payroll.eyebrow") }}
      top={list.first && <Costs page={list.first} space={space} />}
    >
      {({ employee, reference, dateStart, wage, state }) => (
        <ListRow
          icon={FileText}
          title={employee.name}
          meta={reference}
          subtitle={dateStart ? t("payroll.since", { date: dates.medium(dateStart) }) : undefined}
          value={format(wage.amount, wage.currency)}
          valueCaption={cdf(wage)}
          valueCaptionMono
          pill={states(state)}
          pillTone={CONTRACT_TONES[state]}
          onPress={() => openRecord(space, "employee", employee.id)}
        />
      )}
    </ListScreen>
  );
}

function Costs({ page, space }: { page: PayrollPage; space: string }) {
  const t = useTranslations("erp.employes.payroll");
  const currency = useErpContext(space).data?.company.currency ?? "USD";
  const { monthly, running } = page;
  const costs = monthly.length ? monthly : [{ amount: 0, currency }];
  return (
    <KpiGrid>
      {costs.map((cost) => (
        <Kpi
          key={cost.currency}
          label={t("monthly", { currency: monthly.length ? cost.currency : "" })}
          money={cost}
          caption={t("monthlyHint")}
        />
      ))}
      <Kpi label={t("running")} value={String(running)} caption={t("contracts", { count: running })} />
    </KpiGrid>
  );
}
