import { router } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import { useTranslations } from "use-intl";
import { useAppMode, useCurrentSpace } from "@/core/auth";
import type { AppMode } from "@/core/currentSpace";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { useSpaceStatus } from "@/shell/spaces/useSpaceStatus";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";

/** The space that the person works in. Whoever has several can go to another. */
export function CurrentSpaceSection({ onSwitch }: { onSwitch: () => void }) {
  const t = useTranslations("app.ui");
  const { space, spaces, fixed } = useCurrentSpace();
  const statusOf = useSpaceStatus();
  if (!space) return null;
  const { companyName, subdomain } = space;
  const status = statusOf(space.status);
  const canSwitch = !fixed && spaces.length > 1;
  return (
    <Section title={t("account.space")}>
      <ListGroup>
        <ListRow
          title={companyName}
          titleLines={3}
          meta={addressOf(subdomain)}
          avatar={companyName}
          avatarSquare
          pill={status.label}
          pillTone={status.tone}
          onPress={canSwitch ? onSwitch : undefined}
          accessibilityHint={canSwitch ? t("shell.switchSpace") : undefined}
        />
      </ListGroup>
    </Section>
  );
}

/** For members of the platform team who have spaces of their own: the way to the other workspace. */
export function WorkspaceSection({ mode }: { mode: AppMode }) {
  const t = useTranslations("app.ui.account");
  const { canSwitch, setMode } = useAppMode();
  if (!canSwitch) return null;
  const isInSpace = mode === "space";
  const change = () => {
    setMode(isInSpace ? "team" : "space");
    router.replace("/");
  };
  return (
    <Section title={t("workspace")}>
      <ListGroup>
        <ListRow
          icon={ArrowLeftRight}
          title={t(isInSpace ? "toTeam" : "toSpaces")}
          subtitle={t(isInSpace ? "toTeamHint" : "toSpacesHint")}
          onPress={change}
        />
      </ListGroup>
    </Section>
  );
}
