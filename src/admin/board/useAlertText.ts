import { useTranslations } from "use-intl";
import type { TeamAlert } from "@/contract/admin";
import { useGroupTexts } from "@/erp/framework/texts";
import { dots } from "@/ui/say";
import { useCatalogNames } from "../useCatalogNames";

/** They name their app in the title. */
const OF_ONE_APP = ["app_disabled", "app_enabled", "app_hidden", "app_shown"];

/** What an alert says: who, where, what about. */
export function useAlertText(): (alert: TeamAlert) => { title: string; detail: string } {
  const t = useTranslations("admin.notifications");
  const kinds = useGroupTexts("admin.notifications.kinds");
  const steps = useGroupTexts("admin.steps");
  const topics = useGroupTexts("admin.topicsShort");
  const { appName, appNames } = useCatalogNames();

  const titleOf = ({ kind, step, apps, reference, topic }: TeamAlert) => {
    const failedAt = kind === "failed" && step && steps(step);
    if (failedAt) return t("kinds.failedAt", { step: failedAt });
    return kinds(kind, {
      app: apps[0] ? appName(apps[0]) : "",
      reference: reference ?? "",
      topic: (topic && topics(topic)) ?? "",
    });
  };
  const placeOf = ({ space, others }: TeamAlert) => {
    if (!space) return "";
    const { subdomain } = space;
    return others > 0 ? t("spaces", { subdomain, others }) : t("space", { subdomain });
  };
  return (alert) => {
    const title = titleOf(alert);
    const detail = dots(
      alert.incident?.title ?? alert.activity,
      placeOf(alert),
      !OF_ONE_APP.includes(alert.kind) && appNames(alert.apps),
      alert.actor && t("by", { actor: alert.actor }),
    );
    return title ? { title, detail } : { title: detail, detail: "" }; // of a kind that this build doesn't know
  };
}
