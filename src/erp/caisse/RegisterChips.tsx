import { useTranslations } from "use-intl";
import type { CaisseConfig } from "@/contract/caisse";
import { FilterChips } from "@/ui/FilterChips";

type RegisterChipsProps = {
  configs?: CaisseConfig[];
  value: number; // 0: all of them
  onChange(register: number): void;
  one?: true; // always one of them
};

/** Chooses among the registers, where there are several. */
export function RegisterChips({ configs = [], value, onChange, one }: RegisterChipsProps) {
  const t = useTranslations("erp.caisse.all");
  if (configs.length < 2) return null;
  const options = configs.map(({ id, name }) => ({ value: String(id), label: name }));
  return (
    <FilterChips
      label={t("registerLabel")}
      value={String(value)}
      onChange={(chosen) => onChange(Number(chosen))}
      options={one ? options : [{ value: "0", label: t("allRegisters") }, ...options]}
    />
  );
}
