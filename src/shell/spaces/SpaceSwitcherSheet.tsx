import { useTranslations } from "use-intl";
import type { SpaceSummary } from "@/contract/mobile";
import { useCurrentSpace } from "@/core/auth";
import { type Choice, ChoiceSheet } from "@/ui/ChoiceSheet";
import { toast } from "@/ui/toast";
import { addressOf } from "./SpaceAddress";
import { isSolutionSlug } from "./solutions";
import { useSpaceStatus } from "./useSpaceStatus";

export function SpaceSwitcherSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const t = useTranslations("app.ui.shell");
  const tSolutions = useTranslations("catalog.solutions");
  const statusOf = useSpaceStatus();
  const { space: current, spaces, setSpace } = useCurrentSpace();
  const rowOf = ({ id, companyName, subdomain, status, solution }: SpaceSummary): Choice => {
    const isCurrent = subdomain === current?.subdomain;
    const { label, tone } = statusOf(status);
    return {
      key: id,
      title: companyName,
      titleLines: 3, // two names may differ at their end only
      subtitle: solution && isSolutionSlug(solution) ? tSolutions(`${solution}.name`) : undefined,
      meta: addressOf(subdomain),
      avatar: companyName,
      avatarSquare: true,
      pill: label,
      pillTone: tone,
      selected: isCurrent,
      onPress() {
        if (isCurrent) return;
        setSpace(subdomain);
        toast.show({ message: t("switched", { name: companyName }), tone: "success", about: "space" });
      },
    };
  };
  return <ChoiceSheet visible={visible} onClose={onClose} title={t("switchSpace")} rows={spaces.map(rowOf)} />;
}
