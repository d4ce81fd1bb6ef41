import { router, useLocalSearchParams } from "expo-router";
import { useEffect, useRef } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import {
  estRetourConnexion,
  type IssueConnexion,
  issueMontreeParTentative,
  parametresRetourConnexion,
  retenirIssueConnexion,
  useAuth,
} from "@/core/auth";
import { T } from "@/ui/T";
import { colors, GUTTER, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";

/** Where an account sign-in comes back from the provider's page. */
export function SignInReturnScreen() {
  const t = useTranslations("app.ui.welcome");
  const { status, completeAccountSignIn } = useAuth();
  const parameters = useLocalSearchParams<Record<string, string>>();
  const isReturn = estRetourConnexion(parametresRetourConnexion(parameters));
  const hasActed = useRef(false);
  const isShown = useRef(true);

  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  useEffect(() => {
    if (status === "loading" || hasActed.current) return;
    hasActed.current = true;
    const wasSignedIn = status === "signedIn";
    const leave = (outcome?: IssueConnexion, isOurs = false) => {
      const isIn = wasSignedIn || outcome?.k === "connecte";
      const isCancelled = !isIn && !!outcome && isOurs && retenirIssueConnexion(outcome) === "cancelled";
      if (!isShown.current) return;
      if (isIn) return router.replace("/");
      if (isCancelled) toast.show({ message: t("cancelled") });
      if (router.canGoBack()) router.back();
      else router.replace("/bienvenue");
    };
    if (!isReturn) return leave();
    const isOurs = !issueMontreeParTentative(parameters); // asked before the return changes the answer
    void completeAccountSignIn(parameters).then((outcome) => leave(outcome, isOurs));
  }, [status, isReturn, parameters, completeAccountSignIn, t]);

  return (
    <View style={styles.screen} aria-live="polite">
      <ActivityIndicator size="large" color={colors.primary} />
      {isReturn && <T color={colors.inkSoft}>{t("finishing")}</T>}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: spacing.lg,
    padding: GUTTER,
    backgroundColor: colors.background,
  },
});
