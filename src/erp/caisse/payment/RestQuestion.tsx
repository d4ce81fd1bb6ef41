import { useTranslations } from "use-intl";
import type { SheetState } from "@/erp/framework";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

type RestQuestionProps = { sheet: SheetState<number>; currency: string; onConfirm(): void };

/** One guest pays alone: what the others ordered would be due nowhere. */
export function RestQuestion({ sheet, currency, onConfirm }: RestQuestionProps) {
  const t = useTranslations("erp.caisse.payment");
  const { format } = useMoneyFormat();
  return (
    <ConfirmSheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={t("restTitle")}
      message={t("restBody", { total: format(sheet.subject ?? 0, currency) })}
      confirmLabel={t("restConfirm")}
      cancelLabel={t("restBack")}
      tone="danger"
      onConfirm={onConfirm}
    />
  );
}
