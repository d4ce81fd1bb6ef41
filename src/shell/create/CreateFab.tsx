import CloudOff from "lucide-react-native/icons/cloud-off";
import Plus from "lucide-react-native/icons/plus";
import { Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { useConnectivity } from "@/offline/connectivity";
import { shell } from "@/shell/navigation/tabs";
import { CREATE_FAB_OFFSET, CREATE_FAB_SIZE } from "@/ui/tabInsets";
import { colors, GUTTER, ICON_STROKE, iconSize, shadow } from "@/ui/theme";
import { toast, useToastOffset } from "@/ui/toast";

/** The "+" above the tab bar: it makes what the screen in front offers. */
export function CreateFab({ bottom }: { bottom: number }) {
  const t = useTranslations("app.coque.create");
  const insets = useSafeAreaInsets();
  const { online } = useConnectivity();
  const action = shell.useValue(({ createAction }) => createAction);
  const menuOpen = shell.useValue((state) => state.menuOpen);
  const isShown = action !== null && bottom > 0;
  useToastOffset(isShown ? bottom + CREATE_FAB_OFFSET + CREATE_FAB_SIZE : null);
  if (!isShown) return null;

  const { label, network, onPress } = action;
  const isBlocked = network === "required" && !online;
  return (
    <View
      style={[
        styles.place,
        { bottom: bottom + CREATE_FAB_OFFSET, right: GUTTER + insets.right, pointerEvents: menuOpen ? "none" : "auto" },
      ]}
      aria-hidden={menuOpen}
    >
      <Pressable
        role="button"
        aria-label={isBlocked ? t("a11yOffline", { label }) : label}
        onPress={isBlocked ? () => toast.show({ message: t("offlineToast", { label }) }) : onPress}
        onLongPress={() => toast.show({ message: label })}
        style={({ pressed }) => [styles.button, pressed && styles.pressed, isBlocked && styles.blocked]}
      >
        <Plus
          size={iconSize.lg}
          strokeWidth={ICON_STROKE}
          color={isBlocked ? colors.mutedForeground : colors.primaryForeground}
          aria-hidden
        />
        {isBlocked && (
          <View style={styles.badge} aria-hidden>
            <CloudOff size={12} strokeWidth={ICON_STROKE} color={colors.mutedForeground} />
          </View>
        )}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: "absolute", zIndex: 1 },
  button: {
    width: CREATE_FAB_SIZE,
    height: CREATE_FAB_SIZE,
    borderRadius: CREATE_FAB_SIZE / 2,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: colors.primary,
    boxShadow: shadow.float,
  },
  pressed: { backgroundColor: colors.primaryDark },
  blocked: { backgroundColor: colors.muted },
  badge: {
    position: "absolute",
    top: -2,
    right: -2,
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
});
