import type { PermissionResponse } from "expo-camera";
import Camera from "lucide-react-native/icons/camera";
import Settings from "lucide-react-native/icons/settings";
import { type ReactNode, useState } from "react";
import { Linking, ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { steadyNow } from "@/core/steadyNow";
import { Button } from "@/ui/Button";
import { T } from "@/ui/T";
import { colors, GUTTER, ICON_STROKE, spacing } from "@/ui/theme";

type PermissionViewProps = {
  permission: PermissionResponse | null; // null: not read yet
  hasFailed: boolean; // it couldn't start, or reads no codes: leave to use it would change nothing
  onAsk: () => Promise<unknown>;
  children?: ReactNode; // the way round the camera
};

const UNSEEN = 600; // milliseconds: within them nobody has read a question, and the phone has answered by itself

/** In place of the picture while the camera may not be used, or can't. The phone asks only after a press. */
export function PermissionView({ permission, hasFailed, onAsk, children }: PermissionViewProps) {
  const t = useTranslations("app.socle.scanner");
  const { bottom } = useSafeAreaInsets();
  const [refusals, setRefusals] = useState(0);
  // `canAskAgain` is false too for whoever tapped beside the question. A no is final once it comes without one, or again.
  const isDenied = refusals > 1 && permission !== null && !permission.granted && !permission.canAskAgain;
  const ask = async () => {
    const askedAt = steadyNow();
    await onAsk();
    const wasShown = steadyNow() - askedAt > UNSEEN;
    setRefusals((before) => before + (wasShown ? 1 : 2));
  };
  const body = hasFailed ? "unavailable" : isDenied ? "deniedBody" : "permissionBody";
  return (
    <View style={[styles.view, { paddingBottom: bottom + spacing.lg }]}>
      <ScrollView contentContainerStyle={styles.body}>
        <View style={styles.disc}>
          <Camera size={32} strokeWidth={ICON_STROKE} color={colors.primaryForeground} aria-hidden />
        </View>
        <T variant="title" color={colors.primaryForeground} style={styles.text}>
          {t("permissionTitle")}
        </T>
        <T color={colors.primaryPale} aria-live="polite" style={styles.text}>
          {t(body)}
        </T>
      </ScrollView>
      {permission && !permission.granted && !hasFailed && (
        <Button
          variant="light"
          label={t(isDenied ? "openSettings" : "allow")}
          icon={isDenied ? Settings : Camera}
          onPress={isDenied ? () => void Linking.openSettings() : ask}
        />
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1, gap: spacing.md, paddingHorizontal: GUTTER },
  body: { flexGrow: 1, alignItems: "center", justifyContent: "center", gap: spacing.lg, paddingVertical: GUTTER },
  disc: {
    width: 72,
    height: 72,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 36,
    backgroundColor: colors.pressedOnDark,
  },
  text: { maxWidth: 420, textAlign: "center" },
});
