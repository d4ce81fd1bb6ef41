import { useTranslations } from "use-intl";
import type { SpaceSummary } from "@/contract/mobile";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useCurrentSpace } from "@/core/auth";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Sheet } from "@/ui/Sheet";
import { toast } from "@/ui/toast";
import { useSpaceActivity } from "./solutions";
import { SPACE_TONES } from "./tones";

export function SpaceSwitcherSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const t = useTranslations("app.ui.shell");
  const { space: current, spaces, setSpace } = useCurrentSpace();
  const choose = ({ subdomain, companyName }: SpaceSummary) => {
    onClose();
    if (subdomain === current?.subdomain) return;
    setSpace(subdomain);
    toast.show({ message: t("switched", { name: companyName }), tone: "success" });
  };
  return (
    <Sheet visible={visible} onClose={onClose} title={t("switchSpace")}>
      <ListGroup>
        {spaces.map((space) => (
          <SpaceRow
            key={space.id}
            space={space}
            isCurrent={space.subdomain === current?.subdomain}
            onPress={() => choose(space)}
          />
        ))}
      </ListGroup>
    </Sheet>
  );
}

type SpaceRowProps = { space: SpaceSummary; isCurrent: boolean; onPress: () => void };

function SpaceRow({ space, isCurrent, onPress }: SpaceRowProps) {
  const t = useTranslations("app.ui.shell.status");
  const { companyName, subdomain, status, solution } = space;
  return (
    <ListRow
      title={companyName}
      subtitle={useSpaceActivity(solution)?.label}
      meta={`${subdomain}.${SPACE_DOMAIN}`}
      avatar={companyName}
      avatarSquare
      pill={t(status)}
      pillTone={SPACE_TONES[status]}
      accessibilityRole="radio"
      selected={isCurrent}
      onPress={onPress}
    />
  );
}
