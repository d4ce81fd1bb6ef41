/*
 * Explains why there is no menu to show. A space that isn't active gets its status and no button;
 * otherwise the text says that no app is open, and the button leads to the root of the apps tab.
 */
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useCurrentSpace } from "@/core/auth";
import { openTab } from "@/shell/navigation/tabs";
import { Button } from "@/ui/Button";
import { T } from "@/ui/T";
import { colors, GUTTER, spacing } from "@/ui/theme";

/** In place of a domain's menu: none is open yet, or the space itself isn't. */
export function NoMenu() {
  const t = useTranslations("app.coque.menu");
  const tStatus = useTranslations("app.ui.shell.status");
  const { space } = useCurrentSpace();
  // Without a space this is false, so the texts and the button for "no app" show.
  const isClosed = !!space && space.status !== "active";
  return (
    <View style={styles.body}>
      <View style={styles.texts}>
        <T variant="bodyStrong">{isClosed ? tStatus(space.status) : t("noAppTitle")}</T>
        <T color={colors.mutedForeground}>{t(isClosed ? "notOpenBody" : "noAppBody")}</T>
      </View>
      {!isClosed && (
        <Button
          label={t("noAppAction")}
          icon={LayoutGrid}
          variant="outline"
          onPress={() => openTab("applis", { root: true })}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { paddingHorizontal: GUTTER, paddingTop: spacing.xs, paddingBottom: spacing.lg, gap: spacing.lg },
  texts: { gap: spacing.xs },
});
