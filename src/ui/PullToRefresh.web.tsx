import RotateCw from "lucide-react-native/icons/rotate-cw";
import { type RefreshControlProps, StyleSheet, View, type ViewStyle } from "react-native";
import { useTranslations } from "use-intl";
import { IconButton } from "./IconButton";
import { shadow } from "./theme";

/** A browser has no pull to refresh: a button in the corner of what scrolls. */
export function PullToRefresh({ refreshing, onRefresh, style, children }: RefreshControlProps) {
  const t = useTranslations("app.ui.common");
  const button = (
    <IconButton icon={RotateCw} label={t("refresh")} disabled={refreshing} onPress={onRefresh} style={styles.button} />
  );
  // A scroll view hands itself over to be drawn; the long list draws this inside of it, over its rows.
  if (!children) return <View style={styles.inside}>{button}</View>;
  return (
    <View style={style}>
      {children}
      <View style={styles.corner}>{button}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  inside: { position: "sticky", top: "calc(100% - 64px)", left: 16, height: 0, zIndex: 1 } as unknown as ViewStyle,
  corner: { position: "absolute", left: 16, bottom: 16 },
  button: { borderRadius: 24, boxShadow: shadow.float },
});
