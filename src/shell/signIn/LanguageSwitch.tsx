import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { T } from "@/ui/T";
import { colors, HIT, radius } from "@/ui/theme";

const LANGUAGES = ["fr", "en"] as const;

export function LanguageSwitch() {
  const t = useTranslations("app.ui");
  const { locale, setLocale } = useLocaleSetting();
  return (
    <View role="radiogroup" aria-label={t("welcome.language")} style={styles.group}>
      {LANGUAGES.map((language) => {
        const isCurrent = language === locale;
        return (
          <Pressable
            key={language}
            role="radio"
            aria-label={t(`account.languages.${language}`)}
            aria-checked={isCurrent}
            onPress={() => setLocale(language)}
            style={styles.target}
          >
            <View style={[styles.segment, isCurrent && styles.current]}>
              <T variant="smallStrong" color={isCurrent ? colors.primaryForeground : colors.inkSoft}>
                {language.toUpperCase()}
              </T>
            </View>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  group: {
    flexDirection: "row",
    paddingHorizontal: 3,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  // Larger than what is drawn, so that a thumb finds it.
  target: { minWidth: HIT, minHeight: HIT, justifyContent: "center" },
  segment: { alignItems: "center", paddingVertical: 9, paddingHorizontal: 12, borderRadius: radius.pill },
  current: { backgroundColor: colors.primary },
});
