import PresentationIcon from "lucide-react-native/icons/presentation";
import { useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework/open";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";

export function OnboardingReplayRow() {
  const t = useTranslations("app.onboarding.replay");
  return (
    <ListGroup>
      <ListRow
        icon={PresentationIcon}
        title={t("title")}
        subtitle={t("hint")}
        onPress={() => openScreen({ pathname: "/presentation", params: { revoir: "1" } })}
      />
    </ListGroup>
  );
}
