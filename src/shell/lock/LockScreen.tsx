import Fingerprint from "lucide-react-native/icons/fingerprint-pattern";
import Lock from "lucide-react-native/icons/lock";
import LogOut from "lucide-react-native/icons/log-out";
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { useAuth } from "@/core/auth";
import type { PromptTexts } from "@/core/device/phoneLock";
import { useLockedCount } from "@/offline/outbox/useOutbox";
import { SignOutNote } from "@/shell/SignOutNote";
import { Button } from "@/ui/Button";
import { Logo } from "@/ui/Logo";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, radius, spacing } from "@/ui/theme";
import { type LockState, unlock } from "./lock";

export function LockScreen({ texts, error }: { texts: PromptTexts; error: LockState["error"] }) {
  const t = useTranslations("app.socle.lock");
  const insets = useSafeAreaInsets();
  const { signOut } = useAuth();
  const kept = useLockedCount();
  const [isLeaving, setLeaving] = useState<"asked" | "running" | null>(null);
  const open = () => {
    setLeaving(null);
    void unlock(texts);
  };
  const leave = async () => {
    setLeaving("running");
    await signOut().catch(() => undefined);
    setLeaving(null);
  };
  return (
    <ScrollView
      style={styles.screen}
      contentContainerStyle={[styles.content, { paddingTop: insets.top + 32, paddingBottom: insets.bottom + 24 }]}
    >
      <Logo inverse height={40} />
      <View style={styles.middle}>
        <View style={styles.badge} aria-hidden>
          <Lock size={28} strokeWidth={ICON_STROKE} color={colors.primaryForeground} />
        </View>
        <T variant="title" role="heading" color={colors.primaryForeground} style={styles.centred}>
          {t("title")}
        </T>
        <T color={colors.primaryPale} style={styles.centred}>
          {t("body")}
        </T>
        <View aria-live="polite">
          {error && (
            <T variant="bodyStrong" color={colors.primaryForeground} style={styles.centred}>
              {t(error)}
            </T>
          )}
        </View>
      </View>
      <View style={styles.actions}>
        <Button label={t("unlock")} icon={Fingerprint} variant="light" onPress={open} />
        {isLeaving ? (
          <>
            <T variant="small" color={colors.primaryPale} style={styles.centred}>
              {t(kept > 0 ? "signOutKept" : "signOutBody")}
            </T>
            <SignOutNote color={colors.primaryPale} />
            <Button
              label={t("signOutConfirm")}
              icon={LogOut}
              variant="onDark"
              loading={isLeaving === "running"}
              onPress={leave}
            />
          </>
        ) : (
          <Button label={t("signOut")} variant="ghostOnDark" onPress={() => setLeaving("asked")} />
        )}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.primaryDark },
  content: { flexGrow: 1, alignItems: "center", justifyContent: "space-between", gap: 24, paddingHorizontal: 24 },
  middle: { alignItems: "center", gap: spacing.md, maxWidth: 420 },
  badge: {
    width: 64,
    height: 64,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.pill,
    backgroundColor: colors.trackOnDark,
  },
  centred: { textAlign: "center" },
  actions: { width: "100%", maxWidth: 420, gap: spacing.md },
});
