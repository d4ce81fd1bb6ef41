import { useFormatter, useTranslations } from "use-intl";
import type { AccueilKpi } from "@/contract/accueil";
import { Kpi, type KpiProps } from "@/ui/Kpi";

type HomeKpiProps = {
  kpi: AccueilKpi;
  old?: boolean; // of another day
  onOpen?: (app: string) => void;
};

/** They begin anew each day: those of another one would pass for today's. */
const DAILY: AccueilKpi["key"][] = ["sales_today", "pos_tickets"];

/** One of the day's figures, with the words that its kind has. */
export function HomeKpi({ kpi, old, onOpen }: HomeKpiProps) {
  const t = useTranslations("erp.accueil.kpi");
  const { key, app, money } = kpi;
  const figure = { money, ...useFigure(kpi) };
  return <Kpi label={t(key)} {...(!(old && DAILY.includes(key)) && figure)} onPress={onOpen && (() => onOpen(app))} />;
}

type Figure = Pick<KpiProps, "value" | "unit" | "caption" | "pill">;

function useFigure({ key, count, late = 0, hours = 0 }: AccueilKpi): Figure {
  const t = useTranslations("erp.accueil.kpi");
  const format = useFormatter();
  const value = format.number(count);
  const lateOr = (caption: string): Figure =>
    late > 0 ? { pill: t("late", { count: format.number(late) }) } : { caption };
  switch (key) {
    case "sales_today":
      return { caption: t("sales", { count }) };
    case "pos_tickets":
      return { value, caption: t("cashed", { count }) };
    case "to_collect":
      return lateOr(t("invoices", { count }));
    case "low_stock":
      return {
        value,
        unit: t("articles", { count }),
        ...(count > 0 ? { pill: t("restock") } : { caption: t("stockOk") }),
      };
    case "quotes":
      return { caption: t("quotesCount", { count }) };
    case "expenses_to_approve":
      return { caption: t("sheets", { count }) };
    case "pipeline":
      return { caption: t("opportunities", { count }) };
    case "receipts":
    case "deliveries":
      return { value, ...lateOr(t("toDoToday")) };
    case "manufacturing":
      return { value, caption: t("orders", { count }) };
    case "leaves_to_approve":
      return { value, caption: t("requests", { count }) };
    case "tasks":
      return { value, ...lateOr(t("open", { count })) };
    case "timesheet_week":
      return {
        value: t("hours", { hours: format.number(hours, { maximumFractionDigits: 1 }) }),
        caption: t("entries", { count }),
      };
    case "my_expenses":
      return { caption: t("toSubmit", { count }) };
    case "my_leaves":
      return { value, unit: t("requests", { count }), caption: t("waiting") };
  }
}
