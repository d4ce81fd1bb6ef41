import CloudOff from "lucide-react-native/icons/cloud-off";
import Lock from "lucide-react-native/icons/lock";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import type { StyleProp, ViewStyle } from "react-native";
import { useTranslations } from "use-intl";
import { useErrorText } from "@/core/errorText";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "./Button";
import { EmptyState, NotYetSeenState } from "./EmptyState";
import { errorCode, isAccessDenied } from "./errorCode";
import { StateBox } from "./StateBox";

type ErrorStateProps = {
  error: unknown;
  onRetry?: () => void;
  title?: string;
  style?: StyleProp<ViewStyle>;
};

/** A read that failed with nothing to show in its place. */
export function ErrorState({ error, onRetry, title, style }: ErrorStateProps) {
  const t = useTranslations("app.ui.error");
  const errorText = useErrorText();
  const { online } = useConnectivity();
  const code = errorCode(error);
  const retry = onRetry && <Button label={t("retry")} icon={RotateCw} variant="outline" size="md" onPress={onRetry} />;

  if (isAccessDenied(error)) {
    return <EmptyState icon={Lock} title={t("deniedTitle")} body={t("deniedBody")} style={style} />;
  }
  // A weak network times out without ever being "away": no return of it would start the read again.
  if (code === "network") return <NotYetSeenState style={style}>{online && retry}</NotYetSeenState>;
  if (code === "space_unreachable") {
    return (
      <StateBox
        icon={CloudOff}
        look="quiet"
        title={title ?? t("offlineTitle")}
        body={t("offlineBody")}
        isAlert
        style={style}
      >
        {retry}
      </StateBox>
    );
  }
  return (
    <StateBox
      icon={TriangleAlert}
      look="danger"
      title={title ?? t("title")}
      body={errorText(error)}
      isAlert
      style={style}
    >
      {retry}
    </StateBox>
  );
}
