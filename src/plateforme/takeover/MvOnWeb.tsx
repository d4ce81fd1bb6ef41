import ExternalLink from "lucide-react-native/icons/external-link";
import { useTranslations } from "use-intl";
import { openWebsite } from "@/plateforme/website";
import { Button } from "@/ui/Button";
import { TakeoverCard } from "./parts";

/** Company data can be taken over on the website only. */
export function MvOnWeb() {
  const t = useTranslations("start.company.mv");
  return (
    <TakeoverCard lead={t("onWeb")}>
      <Button
        label={t("openWeb")}
        icon={ExternalLink}
        variant="ghost"
        size="md"
        onPress={() => openWebsite("/demarrer")}
      />
    </TakeoverCard>
  );
}
