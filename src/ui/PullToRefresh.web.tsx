import RotateCw from "lucide-react-native/icons/rotate-cw";
import { type RefreshControlProps, StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import { IconButton } from "./IconButton";
import { GUTTER } from "./theme";

/** A browser has no pull to refresh: a button beside the title, which scrolls away with it. */
export function PullToRefresh({ refreshing, onRefresh }: RefreshControlProps) {
  const t = useTranslations("app.ui.common");
  return (
    <IconButton
      icon={RotateCw}
      label={t("refresh")}
      variant="ghost"
      disabled={refreshing}
      onPress={onRefresh}
      style={styles.button}
    />
  );
}

const styles = StyleSheet.create({ button: { position: "absolute", top: 0, right: GUTTER - 8, zIndex: 1 } });
