import { useTranslations } from "use-intl";
import type { AdminNotifications, CustomerRequest, TeamAlert } from "@/contract/admin";
import type { RequestStatus } from "@/contract/requests";
import { dayOf, useDates } from "@/core/dates";
import { useGroupTexts } from "@/erp/framework/texts";
import { dots } from "@/ui/say";
import type { Tone } from "@/ui/theme";
import { useTeamStatus } from "../statuses";
import { useCatalogNames } from "../useCatalogNames";

/** "ds": work made to measure; "dm": apps for a space. */
export type RequestListItem = {
  id: string;
  kind: "ds" | "dm";
  href: string;
  title: string;
  detail: string;
  reference: string;
  date: string;
  pill: string;
  pillTone: Tone;
  stage: RequestStatus;
  at: string;
};

const EXCERPT = 90; // letters

/** Both kinds of requests in one list, the latest first. */
export function useRequestRows(
  requests: CustomerRequest[] = [],
  alerts: AdminNotifications["items"] = [],
): RequestListItem[] {
  const t = useTranslations();
  const topics = useGroupTexts("admin.topicsShort");
  const { dayMonth } = useDates();
  const { appNames } = useCatalogNames();
  const statusOf = useTeamStatus("request");

  const made = (request: CustomerRequest): RequestListItem => {
    const { id, activity, topic, name, company, message, reference, createdAt, status } = request;
    const { label, tone } = statusOf(status);
    const excerpt = message.replace(/\s+/g, " ").slice(0, EXCERPT);
    return {
      id: `ds-${id}`,
      kind: "ds",
      href: `/admin/demandes/${id}`,
      title: dots(activity, topics(topic)),
      detail: [dots(name, company), excerpt].filter(Boolean).join(" — "),
      reference,
      date: dayMonth(dayOf(createdAt)),
      pill: label,
      pillTone: tone,
      stage: status,
      at: createdAt,
    };
  };
  const asked = ({ kind, id, space, apps, actor, reference, at, open }: TeamAlert): RequestListItem[] => {
    if (kind !== "apps_requested" || !space) return [];
    return [
      {
        id: `dm-${id}`,
        kind: "dm",
        href: `/admin/espaces/${space.id}/demandes/${id}`,
        title: t("erp.admin.requests.dmTitle", { company: space.companyName }),
        detail: dots(appNames(apps), actor && t("admin.notifications.by", { actor })),
        reference: reference ?? "",
        date: dayMonth(dayOf(at)),
        pill: t(open ? "admin.space.manage.status.pending" : "erp.admin.requests.handled"),
        pillTone: open ? "attention" : "neutral",
        stage: open ? "new" : "done",
        at,
      },
    ];
  };
  const rows = [...requests.map(made), ...alerts.flatMap(asked)];
  return rows.sort((a, b) => (a.at === b.at ? 0 : a.at < b.at ? 1 : -1));
}
