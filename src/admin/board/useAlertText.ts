import { useTranslations } from "use-intl";
import type { TeamAlert } from "@/contract/admin";
import { dots } from "@/ui/say";
import { useCatalogNames } from "../useCatalogNames";

/** They name their app in the title. */
const OF_ONE_APP = ["app_disabled", "app_enabled", "app_hidden", "app_shown"];

/** What an alert says: who, where, what about. */
export function useAlertText(): (alert: TeamAlert) => { title: string; detail: string } {
  const t = useTranslations("admin.notifications");
  const steps = useTranslations("admin.steps");
  const topics = useTranslations("admin.topicsShort");
  const { appName, appNames } = useCatalogNames();

  const titleOf = ({ kind, step, apps, reference, topic }: TeamAlert) => {
    if (kind === "failed" && step) return t("kinds.failedAt", { step: steps(step) });
    return t(`kinds.${kind}`, {
      app: apps[0] ? appName(apps[0]) : "",
      reference: reference ?? "",
      topic: topic ? topics(topic) : "",
    });
  };
  const placeOf = ({ space, others }: TeamAlert) => {
    if (!space) return "";
    const { subdomain } = space;
    return others > 0 ? t("spaces", { subdomain, others }) : t("space", { subdomain });
  };
  return (alert) => ({
    title: titleOf(alert),
    detail: dots(
      alert.incident?.title ?? alert.activity,
      placeOf(alert),
      !OF_ONE_APP.includes(alert.kind) && appNames(alert.apps),
      alert.actor && t("by", { actor: alert.actor }),
    ),
  });
}
