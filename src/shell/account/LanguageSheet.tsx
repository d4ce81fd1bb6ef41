import { useTranslations } from "use-intl";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Sheet } from "@/ui/Sheet";

const LANGUAGES = ["fr", "en"] as const;

export function LanguageSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const t = useTranslations("app.ui.account");
  const { locale, setLocale } = useLocaleSetting();
  return (
    <Sheet visible={visible} onClose={onClose} title={t("language")}>
      <ListGroup inset={16}>
        {LANGUAGES.map((language) => (
          <ListRow
            key={language}
            title={t(`languages.${language}`)}
            accessibilityRole="radio"
            selected={language === locale}
            onPress={() => {
              setLocale(language);
              onClose();
            }}
          />
        ))}
      </ListGroup>
    </Sheet>
  );
}
