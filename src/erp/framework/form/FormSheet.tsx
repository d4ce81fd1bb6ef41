import type { QueryKey } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { useTranslations } from "use-intl";
import { useGroupTexts } from "@/erp/framework/texts";
import type { SheetState } from "@/erp/framework/useSheet";
import { useTypedMessage } from "@/erp/framework/writes/useTypedMessage";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import type { Icon } from "@/ui/icon";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import type { Form } from "./bound";
import { KeepTyped } from "./KeepTyped";
import { type SendOptions, useForm } from "./useForm";

type FormSheetProps<Values, Body> = SendOptions<Values, Body> & {
  sheet: SheetState;
  /** Default: the text "title" of the group. */
  title?: string;
  description?: string;
  icon?: Icon;
  /** Default: the text "submit" of the group. */
  submitLabel?(values: Values): string;
  tone?: "danger";
  /** Whether sending may wait for the network. Default: "required", it may not. */
  network?: "queue" | "required";
  /**
   * What was typed stays when the sheet closes, until it is sent. Default: each opening begins afresh. The key of a place:
   * the sheet makes something there. Sent again after a lost answer, what stayed is the same one.
   */
  keep?: true | QueryKey;
  children(form: Form<Values>, values: Values): ReactNode;
};

/** A sheet that asks a few things for a verb. It closes on anything but false or nothing from `send`. */
export function FormSheet<Values extends object, Body>(props: FormSheetProps<Values, Body>) {
  const { sheet, keep } = props;
  const [opening, setOpening] = useState({ count: 0, isOpen: sheet.visible });
  if (opening.isOpen !== sheet.visible) {
    const isAfresh = sheet.visible && !keep;
    setOpening({ count: opening.count + (isAfresh ? 1 : 0), isOpen: sheet.visible });
  }
  const startAgain = () => setOpening((now) => ({ ...now, count: now.count + 1 }));
  return <Fields key={opening.count} {...props} onSent={keep ? startAgain : undefined} />;
}

type FieldsProps<Values, Body> = FormSheetProps<Values, Body> & { onSent?: () => void };

function Fields<Values extends object, Body>(props: FieldsProps<Values, Body>) {
  const { sheet, texts, title, description, icon, submitLabel, tone, network = "required", onSent, children } = props;
  const text = useGroupTexts(texts);
  const t = useTranslations("errors");
  const { online } = useConnectivity();
  const form = useForm(props, () => {
    sheet.onClose();
    onSent?.();
  });
  const { values, submitting, error } = form;
  useTypedMessage(props.keep === true ? undefined : props.keep, form.dirty);
  const isCutOff = network === "required" && !online;
  const away = isCutOff ? (text("needsNetwork") ?? text("offline") ?? t("offline")) : text("offlineHint");
  const back = text("back"); // where the main button alone may be taken for the way out
  const note = error ?? (online || submitting ? undefined : away); // what is on its way is neither kept nor refused
  return (
    <Sheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      dismissible={!submitting}
      title={title ?? text("title") ?? ""}
      description={description}
      footer={
        <>
          {note && (
            <T
              variant="small"
              color={error ? colors.danger : colors.mutedForeground}
              role={error ? "alert" : undefined}
              style={!error && { textAlign: "center" }}
            >
              {note}
            </T>
          )}
          <Button
            label={submitLabel?.(values) ?? text("submit") ?? ""}
            icon={icon}
            variant={tone === "danger" ? "danger" : "primary"}
            loading={submitting}
            disabled={isCutOff || props.blocked?.(values)}
            onPress={form.submit}
          />
          {back && <Button label={back} variant="ghost" disabled={submitting} onPress={sheet.onClose} />}
        </>
      }
    >
      <KeepTyped typed={form.dirty && !submitting} unanswered={form.unanswered} />
      {children(form, values)}
    </Sheet>
  );
}
