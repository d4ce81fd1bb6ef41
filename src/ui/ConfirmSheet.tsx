import { useState } from "react";
import { useTranslations } from "use-intl";
import { Button } from "./Button";
import { Sheet } from "./Sheet";
import { T } from "./T";
import { colors } from "./theme";

type ConfirmSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  message?: string;
  confirmLabel: string;
  cancelLabel?: string;
  tone?: "primary" | "danger";
  overAll?: boolean; // see Sheet
  /** Closes the sheet when it is done; when it throws, the sheet stays and says so. */
  onConfirm: () => unknown;
};

/** Asks before something weighty, and stays until it is done. */
export function ConfirmSheet(props: ConfirmSheetProps) {
  const { visible, onClose, title, message, confirmLabel, cancelLabel, tone = "primary", overAll, onConfirm } = props;
  const t = useTranslations("app.ui.common");
  const [isRunning, setRunning] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) setFailed(false); // that was another time
  }
  const confirm = async () => {
    setRunning(true);
    setFailed(false);
    try {
      await onConfirm();
      onClose();
    } catch {
      setFailed(true);
    }
    setRunning(false);
  };
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={title}
      scroll={false}
      overAll={overAll}
      dismissible={!isRunning}
      footer={
        <>
          <Button label={confirmLabel} variant={tone} loading={isRunning} onPress={confirm} />
          <Button
            label={cancelLabel ?? t("cancel")}
            variant="neutral"
            size="md"
            disabled={isRunning}
            onPress={onClose}
          />
        </>
      }
    >
      {message && <T color={colors.inkSoft}>{message}</T>}
      {hasFailed && (
        <T variant="small" color={colors.danger} role="alert">
          {t("actionFailed")}
        </T>
      )}
    </Sheet>
  );
}
