import { useTranslations } from "use-intl";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { ChoiceSheet } from "@/ui/ChoiceSheet";

const LANGUAGES = ["fr", "en"] as const;

export function LanguageSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const t = useTranslations("app.ui.account");
  const { locale, setLocale } = useLocaleSetting();
  const rows = LANGUAGES.map((language) => ({
    key: language,
    title: t(`languages.${language}`),
    selected: language === locale,
    onPress: () => setLocale(language),
  }));
  return <ChoiceSheet visible={visible} onClose={onClose} title={t("language")} rows={rows} />;
}
