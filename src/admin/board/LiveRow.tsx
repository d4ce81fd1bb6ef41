import Activity from "lucide-react-native/icons/activity";
import { memo } from "react";
import { useTranslations } from "use-intl";
import type { LiveOperation } from "@/contract/admin";
import { openScreen } from "@/erp/framework/open";
import { useGroupTexts } from "@/erp/framework/texts";
import { dots, say } from "@/ui/say";
import { TileRow } from "../TileRow";
import { useCatalogNames } from "../useCatalogNames";
import { useDurationSince } from "../useDurationSince";

export const liveKey = (item: LiveOperation): string => {
  if (item.kind === "referential") return `${item.entry} ${item.slug}`;
  return item.kind === "run" ? `run ${item.space.id} ${item.number}` : item.space.id;
};

/** Something that runs on the platform now. */
export const LiveRow = memo(function LiveRow({ item }: { item: LiveOperation }) {
  const { title, subtitle } = useLiveText()(item);
  const open = item.kind === "referential" ? undefined : () => openScreen(`/admin/espaces/${item.space.id}`);
  return <TileRow icon={Activity} title={title} detail={subtitle} label={say(title, subtitle)} onPress={open} />;
});

function useLiveText(): (item: LiveOperation) => { title: string; subtitle: string } {
  const t = useTranslations("admin.notifications.liveItems");
  const admin = useTranslations("admin");
  const steps = useGroupTexts("admin.steps");
  const kinds = useGroupTexts("admin.space.runs.kinds");
  const { appName, solutionName } = useCatalogNames();
  const durationSince = useDurationSince();
  return (item) => {
    if (item.kind === "referential") {
      const name = item.entry === "solution" ? solutionName(item.slug) : appName(item.slug);
      return {
        title: t(item.enabled ? "referentialOn" : "referentialOff", { name }),
        subtitle: admin("nav.referential"),
      };
    }
    const { subdomain } = item.space;
    const duration = durationSince(item.since);
    if (item.kind === "run") {
      const { run, number, status, others } = item;
      return {
        title: t("run", { kind: kinds(run) ?? "—", number: String(number) }),
        subtitle: others > 0 ? t("queuedOthers", { subdomain, others }) : t(status, { subdomain, duration }),
      };
    }
    const { step, progress, attempts } = item;
    const detail = t("provisioningDetail", {
      step: (step && steps(step)) ?? "—",
      progress: progress ? ` (${progress.done}/${progress.total})` : "",
      duration,
    });
    return {
      title: t("provisioning", { subdomain }),
      subtitle: dots(detail, attempts > 1 && t("attempts", { count: attempts })),
    };
  };
}
