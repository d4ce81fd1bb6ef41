import Plus from "lucide-react-native/icons/plus";
import { useTranslations } from "use-intl";
import type { AppRequest } from "@/contract/requests";
import type { Space } from "@/contract/spaces";
import { openScreen } from "@/erp/framework/open";
import { AppRequestRow } from "@/plateforme/help/AppRequestRow";
import { useAppRequests } from "@/plateforme/reads";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { Section } from "@/ui/Section";
import { type AppTile, AppTiles } from "./AppTiles";

/** Installed, being installed, then asked for; each once. */
export function tilesOf({ apps, installing }: Pick<Space, "apps" | "installing">, requests: AppRequest[]): AppTile[] {
  const asked = requests.filter(({ status }) => status === "pending").flatMap((request) => request.apps);
  const pending = [...new Set(asked)].filter((slug) => !apps.includes(slug) && !installing.includes(slug));
  return [
    ...apps.map((slug) => ({ slug })),
    ...installing.map((slug) => ({ slug, state: "installing" as const })),
    ...pending.map((slug) => ({ slug, state: "pending" as const })),
  ];
}

export function AppsSection({ space }: { space: Space }) {
  const t = useTranslations("erp.plateforme.space");
  const listLabel = useTranslations("account.appRequests")("listLabel");
  const requests = (useAppRequests().data ?? []).filter(({ spaceId }) => spaceId === space.id);
  const isActive = space.status === "active";
  const add = () => openScreen(`/plateforme/espaces/${space.subdomain}/ajouter`);
  return (
    <>
      <Section
        title={t("apps", { count: space.apps.length })}
        action={isActive ? { label: t("add"), onPress: add } : undefined}
      >
        <AppTiles apps={tilesOf(space, requests)} />
        {isActive && <Button label={t("addLong")} icon={Plus} variant="outline" size="md" onPress={add} />}
      </Section>
      {requests.length > 0 && (
        <Section title={listLabel}>
          <ListGroup>
            {requests.map((request) => (
              <AppRequestRow key={request.id} request={request} />
            ))}
          </ListGroup>
        </Section>
      )}
    </>
  );
}
