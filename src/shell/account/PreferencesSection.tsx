import { router } from "expo-router";
import Bell from "lucide-react-native/icons/bell";
import FingerprintPattern from "lucide-react-native/icons/fingerprint-pattern";
import Languages from "lucide-react-native/icons/languages";
import { useTranslations } from "use-intl";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { useLockSettings } from "@/shell/lock/useLock";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { SwitchRow } from "@/ui/SwitchRow";
import { toast } from "@/ui/toast";

export function PreferencesSection({ hasPush, onLanguage }: { hasPush: boolean; onLanguage: () => void }) {
  const t = useTranslations("app.ui.account");
  const tPush = useTranslations("app.push");
  const { locale } = useLocaleSetting();
  return (
    <Section title={t("preferences")}>
      <ListGroup>
        <ListRow icon={Languages} title={t("language")} value={t(`languages.${locale}`)} onPress={onLanguage} />
        {hasPush && (
          <ListRow
            icon={Bell}
            title={tPush("row")}
            titleLines={2}
            subtitle={tPush("rowHint")}
            onPress={() => router.push("/compte/telephone")}
          />
        )}
        <LockRow />
      </ListGroup>
    </Section>
  );
}

function LockRow() {
  const t = useTranslations("app.ui.account");
  const { enabled, available, setEnabled } = useLockSettings();
  const toggle = async () => {
    const isDone = await setEnabled(!enabled).catch(() => false);
    if (!isDone) toast.show({ message: t("lockFailed"), tone: "danger", about: "lock" });
  };
  const explain = () => toast.show({ message: t("lockUnavailable"), about: "lock" });
  return (
    <SwitchRow
      icon={FingerprintPattern}
      title={t("lock")}
      subtitle={t(available ? "lockHint" : "lockUnavailable")}
      value={enabled}
      unavailable={!available}
      onPress={available ? toggle : explain}
    />
  );
}
