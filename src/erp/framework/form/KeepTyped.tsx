import { useTranslations } from "use-intl";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { useTyped } from "@/ui/typed";
import { useLeaveGuard } from "./useLeaveGuard";

type LeaveQuestionProps = {
  leaving: boolean;
  unanswered?: boolean; // what was typed may be in the space all the same
  confirmLeave(): void;
  stay(): void;
};

/** Asks whoever is about to lose what was typed. */
export function LeaveQuestion({ leaving, unanswered, confirmLeave, stay }: LeaveQuestionProps) {
  const t = useTranslations("app.form.record");
  const errors = useTranslations("errors");
  return (
    <ConfirmSheet
      visible={leaving}
      overAll // whoever wants to leave may stand on a screen above
      onClose={stay}
      title={t("discardTitle")}
      message={unanswered ? errors("idempotency_write_unknown") : t("discardBody")}
      confirmLabel={t("discard")}
      cancelLabel={t("keepEditing")}
      tone="danger"
      onConfirm={confirmLeave}
    />
  );
}

/**
 * For what is typed outside of a record's form: a link or a notification asks before it takes the screen away, and a
 * notification of another space waits.
 */
export function KeepTyped({ typed, unanswered }: { typed: boolean; unanswered?: boolean }) {
  const { isAsking, confirm, stay } = useLeaveGuard(typed, true);
  useTyped(typed);
  return <LeaveQuestion leaving={isAsking} unanswered={unanswered} confirmLeave={confirm} stay={stay} />;
}
