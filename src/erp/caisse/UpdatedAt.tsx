import { useTranslations } from "use-intl";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useDayTime } from "./useDayTime";

/** When what shows was read; `at` as the cache has it. */
export function UpdatedAt({ at }: { at: number }) {
  const t = useTranslations("erp.caisse");
  const { time, date } = useDayTime()(new Date(at).toISOString());
  return (
    <T variant="caption" color={colors.mutedForeground}>
      {date ? t("updatedOn", { date, time }) : t("updated", { time })}
    </T>
  );
}
