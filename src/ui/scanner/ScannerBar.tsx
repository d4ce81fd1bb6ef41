import X from "lucide-react-native/icons/x";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { IconButton } from "@/ui/IconButton";
import { goBack } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, GUTTER, HIT } from "@/ui/theme";

/** Behind what is written on the camera's picture, which may be as white as the writing. */
export const VEIL = "rgba(15, 26, 46, 0.72)";

type ScannerBarProps = { title: string; onDark?: boolean; children?: ReactNode };

/** Close, title, and at the end what the view brings. */
export function ScannerBar({ title, onDark, children }: ScannerBarProps) {
  const t = useTranslations("app.socle.scanner");
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { paddingTop: top + 8 }, onDark && styles.dark]}>
      <IconButton icon={X} label={t("close")} variant={onDark ? "onDark" : "ghost"} onPress={goBack} />
      <T
        variant="heading"
        color={onDark ? colors.primaryForeground : colors.foreground}
        numberOfLines={1}
        role="heading"
        style={styles.title}
      >
        {title}
      </T>
      {children ?? <View style={styles.slot} />}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: GUTTER, paddingBottom: 8 },
  dark: { backgroundColor: VEIL },
  title: { flex: 1, textAlign: "center" },
  slot: { width: HIT, height: HIT },
});
