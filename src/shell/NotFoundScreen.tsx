import { router } from "expo-router";
import House from "lucide-react-native/icons/house";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { Screen } from "@/ui/Screen";

/** For a link that names no screen. */
export function NotFoundScreen() {
  const t = useTranslations("app.ui.notFound");
  return (
    <Screen back={router.canGoBack() || undefined} eyebrow={t("eyebrow")} title={t("title")} lead={t("body")}>
      <View testID="tembra-not-found">
        <Button label={t("home")} icon={House} onPress={() => router.replace("/")} />
      </View>
    </Screen>
  );
}
