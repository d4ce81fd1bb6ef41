/*
 * Draws the top of the menu: a handle, then a row with icon, title and close button. It keeps no
 * state; the parent passes in the drag handlers, the close action and a ref through which it can
 * move the focus to the title.
 */
import X from "lucide-react-native/icons/x";
import type { Ref } from "react";
import { Platform, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { IconButton } from "@/ui/IconButton";
import type { Icon } from "@/ui/icon";
import { T } from "@/ui/T";
import { colors, GUTTER, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";

type MenuHeadProps = {
  icon: Icon;
  title: string;
  /**
   * Points at the View around the text, which is accessible and has tabIndex -1: code can focus
   * it, the Tab key skips it.
   */
  titleRef: Ref<View>;
  drag: object; // handlers: it is where the menu is pulled down
  onClose: () => void;
};

/**
 * The drag handlers go on the whole head, so the small handle is only a sign and not the one place
 * to pull.
 */
export function MenuHead({ icon: Icon, title, titleRef, drag, onClose }: MenuHeadProps) {
  const t = useTranslations("app.coque.menu");
  return (
    <View style={styles.head} {...drag}>
      <View style={styles.handle} />
      <View style={styles.row}>
        <View style={styles.tile} aria-hidden>
          <Icon size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.primary} />
        </View>
        <View ref={titleRef} role="heading" accessible tabIndex={-1} style={styles.title}>
          <T variant="heading" numberOfLines={2}>
            {title}
          </T>
        </View>
        <IconButton icon={X} label={t("close")} variant="ghost" onPress={onClose} />
      </View>
    </View>
  );
}

/**
 * The title takes the width that is left, which keeps the close button at the edge, and a minimum
 * height instead of a fixed one lets the row grow with a second line.
 */
const styles = StyleSheet.create({
  // the browser must leave the drag to us
  head: {
    paddingTop: spacing.sm,
    paddingLeft: GUTTER,
    paddingRight: spacing.sm,
    ...(Platform.OS === "web" && ({ touchAction: "none", userSelect: "none" } as object)),
  },
  handle: { width: 36, height: 4, alignSelf: "center", borderRadius: 2, backgroundColor: colors.input },
  row: { minHeight: 56, flexDirection: "row", alignItems: "center", gap: spacing.md },
  tile: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.tile,
  },
  title: { flex: 1 },
});
