import CalendarDays from "lucide-react-native/icons/calendar-days";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { useDates } from "@/core/dates";
import { Button } from "./Button";
import { Calendar, type CalendarProps, useFullDay } from "./Calendar";
import { FieldButton, type FieldButtonProps } from "./FieldButton";
import { Sheet } from "./Sheet";

type DateFieldProps = Pick<FieldButtonProps, "label" | "hint" | "error" | "optional" | "disabled"> &
  Pick<CalendarProps, "value" | "min" | "max"> & {
    onChange: (day: string | null) => void;
    placeholder?: string;
    clearable?: boolean;
  };

export function DateField({ value, min, max, onChange, placeholder, clearable, ...field }: DateFieldProps) {
  const t = useTranslations("app.ui.common");
  const { medium } = useDates();
  const fullDay = useFullDay();
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const choose = (day: string | null) => {
    close();
    onChange(day);
  };
  const clear = clearable && value && (
    <Button label={t("clear")} variant="ghost" size="md" onPress={() => choose(null)} />
  );
  return (
    <FieldButton
      {...field}
      value={value ? medium(value) : undefined}
      placeholder={placeholder ?? t("select")}
      spoken={value ? fullDay(value) : (placeholder ?? t("noValue"))}
      variant="numLarge"
      icon={CalendarDays}
      isOpen={isOpen}
      onPress={() => setOpen(true)}
    >
      <Sheet visible={isOpen} onClose={close} title={field.label} footer={clear}>
        <Calendar value={value} min={min} max={max} onPick={choose} />
      </Sheet>
    </FieldButton>
  );
}
