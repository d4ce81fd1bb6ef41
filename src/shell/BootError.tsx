import CloudOff from "lucide-react-native/icons/cloud-off";
import LogOut from "lucide-react-native/icons/log-out";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { isNetworkError } from "@/core/apiError";
import { useAuth } from "@/core/auth";
import { errorText } from "@/core/errorText";
import { Button } from "@/ui/Button";
import { Logo } from "@/ui/Logo";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, radius } from "@/ui/theme";
import { SignOutNote } from "./SignOutNote";

/** Signed in, but nobody could say who: nothing else of the app can open before that is known. */
export function BootError() {
  const t = useTranslations("app.socle.boot");
  const tErrors = useTranslations("errors");
  const insets = useSafeAreaInsets();
  const { error, refreshPrincipal, signOut } = useAuth();
  const [busy, setBusy] = useState<"retry" | "signOut" | null>(null);
  const run = async (what: "retry" | "signOut", action: () => Promise<unknown>) => {
    setBusy(what);
    await action().catch(() => undefined); // the screen still says what is wrong
    setBusy(null);
  };
  const reason = isNetworkError(error) ? "" : errorText(tErrors, error, { fallback: "" });
  return (
    <ScrollView
      style={styles.screen}
      contentContainerStyle={[styles.content, { paddingTop: insets.top + 32, paddingBottom: insets.bottom + 24 }]}
    >
      <Logo height={36} />
      <View role="alert" style={[styles.column, styles.middle]}>
        <View style={styles.badge} aria-hidden>
          <CloudOff size={28} strokeWidth={ICON_STROKE} color={colors.inkSoft} />
        </View>
        <T variant="title" role="heading" style={styles.centred}>
          {t("errorTitle")}
        </T>
        <T color={colors.inkSoft} style={styles.centred}>
          {t("errorBody")}
        </T>
        {!!reason && (
          <T variant="small" color={colors.mutedForeground} style={styles.centred}>
            {reason}
          </T>
        )}
      </View>
      <View style={[styles.column, styles.actions]}>
        <SignOutNote />
        <Button
          label={t("retry")}
          icon={RotateCw}
          loading={busy === "retry"}
          disabled={busy !== null}
          onPress={() => run("retry", refreshPrincipal)}
        />
        <Button
          label={t("signOut")}
          icon={LogOut}
          variant="ghost"
          size="md"
          loading={busy === "signOut"}
          disabled={busy !== null}
          onPress={() => run("signOut", signOut)}
        />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.background },
  content: { flexGrow: 1, alignItems: "center", justifyContent: "space-between", gap: 24, paddingHorizontal: 24 },
  column: { width: "100%", maxWidth: 420 },
  middle: { alignItems: "center", gap: 12 },
  actions: { gap: 8 },
  badge: {
    width: 64,
    height: 64,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.pill,
    backgroundColor: colors.muted,
  },
  centred: { textAlign: "center" },
});
