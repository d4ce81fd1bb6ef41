import { useTranslations } from "use-intl";
import type { SpaceEvent } from "@/contract/admin";
import { precisionEvenementCarteMv } from "@/contract/card";
import { useGroupTexts } from "@/erp/framework/texts";
import { dots } from "@/ui/say";
import { useCatalogNames } from "../useCatalogNames";

const isAboutCard = (type: string) => type.startsWith("mv_card_");
const isAboutApps = (type: string) => /^apps?_/.test(type);

/** A journal entry's message: the apps that it names in its first line, and what was written. */
export function messageOf({ type, message }: Pick<SpaceEvent, "type" | "message">): { apps: string[]; text: string } {
  if (isAboutCard(type)) return { apps: [], text: "" };
  const lines = (message ?? "").split("\n");
  const first = isAboutApps(type) ? lines.shift()! : "";
  const apps = first
    .split(",")
    .map((slug) => slug.trim())
    .filter(Boolean);
  return { apps, text: lines.join(" ").trim() };
}

export function useEventText(): (event: SpaceEvent) => { title: string; detail: string } {
  const text = useGroupTexts("admin.space.events");
  const by = useTranslations("admin.notifications");
  const { appNames } = useCatalogNames();
  return (event) => {
    const { type, step, message, actor } = event;
    const card = isAboutCard(type) && precisionEvenementCarteMv(message ?? "");
    const name = (step && text(`${type}.${step}`)) ?? text(type) ?? type;
    const { apps, text: written } = messageOf(event);
    return {
      title: card ? `${name} ${text(`mvCardDetail.${card}`)}` : name,
      detail: dots(appNames(apps), actor && by("by", { actor }), written),
    };
  };
}
