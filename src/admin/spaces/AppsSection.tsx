import LayoutGrid from "lucide-react-native/icons/layout-grid";
import { memo, useState } from "react";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import type { AppSlug } from "@/contract/catalogue";
import { APP_ICONS } from "@/shell/domains/apps";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import type { Tone } from "@/ui/theme";
import { useCatalogNames } from "../useCatalogNames";
import { useTeamRole } from "../useTeamRole";
import { AddAppsSheet } from "./AddAppsSheet";
import { AppActionsSheet } from "./AppActionsSheet";

type AppState = "installing" | "removing" | "hidden";
const TONES: Record<AppState, Tone> = { installing: "info", removing: "attention", hidden: "neutral" };

/** The space's apps; an administrator touches one to act on it. */
export function AppsSection({ space }: { space: AdminSpace }) {
  const t = useTranslations("erp.admin.space");
  const add = useTranslations("admin.space.manage")("add");
  const { isAdmin } = useTeamRole();
  const [opened, setOpened] = useState<AppSlug>();
  const [isAdding, setAdding] = useState(false);
  const { status, apps, installing, removing, hiddenApps } = space;
  const canAct = isAdmin && (status === "active" || status === "suspended");
  const canAdd = isAdmin && status === "active" && !installing.length && !removing.length;
  const stateOf = (slug: AppSlug): AppState | undefined =>
    removing.includes(slug) ? "removing" : hiddenApps.includes(slug) ? "hidden" : undefined;
  return (
    <Section
      title={t("appsCount", { count: apps.length })}
      description={canAct ? t("appsHint") : undefined}
      action={canAdd ? { label: add, onPress: () => setAdding(true) } : undefined}
    >
      {apps.length + installing.length > 0 && (
        <ListGroup>
          {apps.map((slug) => (
            <AppRow key={slug} slug={slug} state={stateOf(slug)} onOpen={canAct ? setOpened : undefined} />
          ))}
          {installing.map((slug) => (
            <AppRow key={slug} slug={slug} state="installing" />
          ))}
        </ListGroup>
      )}
      {isAdmin && (
        <>
          <AppActionsSheet space={space} app={opened} onClose={() => setOpened(undefined)} />
          <AddAppsSheet space={space} visible={isAdding} onClose={() => setAdding(false)} />
        </>
      )}
    </Section>
  );
}

type AppRowProps = { slug: AppSlug; state?: AppState; onOpen?: (slug: AppSlug) => void };

const AppRow = memo(function AppRow({ slug, state, onOpen }: AppRowProps) {
  const t = useTranslations("erp.admin.space");
  const { appName } = useCatalogNames();
  return (
    <ListRow
      icon={APP_ICONS[slug] ?? LayoutGrid}
      iconTone={state === "removing" || state === "hidden" ? "neutral" : "brand"}
      title={appName(slug)}
      pill={state && t(state)}
      pillTone={state && TONES[state]}
      onPress={onOpen && (() => onOpen(slug))}
    />
  );
});
