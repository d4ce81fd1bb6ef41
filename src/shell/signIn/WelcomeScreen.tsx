import { router } from "expo-router";
import Package from "lucide-react-native/icons/package";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { Logo } from "@/ui/Logo";
import { Screen } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { LanguageSwitch } from "./LanguageSwitch";
import { SignInAlert } from "./SignInAlert";
import { TextLink } from "./TextLink";
import { useAccountSignIn } from "./useAccountSignIn";

const FEATURES = [
  { key: "invoices", icon: ReceiptText },
  { key: "till", icon: ShoppingCart },
  { key: "stock", icon: Package },
] as const;

export function WelcomeScreen() {
  const t = useTranslations("app.ui.welcome");
  const { running, start } = useAccountSignIn();
  const isBusy = running !== null;
  return (
    <Screen contentStyle={styles.content}>
      <View style={styles.language}>
        <LanguageSwitch />
      </View>
      <View style={styles.brand}>
        <Logo height={84} />
        <T color={colors.inkSoft} style={styles.centred}>
          {t("tagline")}
        </T>
        <View role="img" aria-label={t("featuresLabel")} style={styles.features}>
          {FEATURES.map(({ key, icon: Icon }) => (
            <View key={key} style={styles.feature} aria-hidden>
              <Icon size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.primary} />
              <T variant="label">{t(`features.${key}`)}</T>
            </View>
          ))}
        </View>
      </View>
      <View style={styles.actions}>
        <SignInAlert />
        <Button
          label={t("signIn")}
          accessibilityHint={t("signInHint")}
          size="xl"
          loading={running === "login"}
          disabled={isBusy}
          onPress={() => start("login")}
        />
        <Button
          label={t("employee")}
          accessibilityHint={t("employeeHint")}
          variant="neutral"
          size="xl"
          disabled={isBusy}
          onPress={() => router.push("/connexion-espace")}
        />
        <View style={styles.links}>
          <TextLink lead={t("noAccount")} label={t("register")} disabled={isBusy} onPress={() => start("register")} />
          <TextLink lead={t("help")} label={t("contact")} onPress={() => router.push("/demande")} />
        </View>
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, maxWidth: 560, justifyContent: "space-between" },
  language: { alignItems: "flex-end" },
  brand: { alignItems: "center", gap: spacing.lg },
  centred: { textAlign: "center", maxWidth: 380 },
  features: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: spacing.sm },
  feature: {
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    paddingVertical: 7,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
    backgroundColor: colors.secondary,
  },
  actions: { gap: spacing.md },
  links: { alignItems: "center" },
});
