import type { QueryKey } from "@tanstack/react-query";
import ClipboardCheck from "lucide-react-native/icons/clipboard-check";
import ListTodo from "lucide-react-native/icons/list-todo";
import Mail from "lucide-react-native/icons/mail";
import Phone from "lucide-react-native/icons/phone";
import Upload from "lucide-react-native/icons/upload";
import Users from "lucide-react-native/icons/users";
import { useTranslations } from "use-intl";
import { daysBetween, useDates } from "@/core/dates";
import { useErrorText, type Wording } from "@/core/errorText";
import type { OutboxItem } from "@/offline/outbox/records";
import { useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import type { Icon } from "@/ui/icon";
import { toast } from "@/ui/toast";
import { applyPatches, type CachePatch } from "./writes/cachePatch";
import { useWaiting } from "./writes/useWaiting";

type ActivityMark = {
  id: number;
  title: string; // in the outbox's lists
  feedback?: string;
  patch?: CachePatch[]; // what shows at once, in the lists that hold the activity
};

const ICONS: Partial<Record<string, Icon>> = {
  todo: ListTodo,
  call: Phone,
  meeting: Users,
  email: Mail,
  upload: Upload,
  approval: ClipboardCheck,
};
export const activityIcon = (kind: string): Icon => ICONS[kind] ?? ListTodo;

/** The activities that these writes mark done. */
export function markedDone(items: Pick<OutboxItem, "path">[], space: string): Set<number> {
  const ids = items
    .filter(({ path }) => path.startsWith(`/erp/${space}/`))
    .map(({ path }) => path.match(/\/accueil\/activites\/(\d+)\/done$/)?.[1])
    .filter(Boolean);
  return new Set(ids.map(Number));
}

/** Activities that were marked done here, though the list still has them. A second mark would be refused. */
export const useMarkedDone = (space: string, list: QueryKey): Set<number> =>
  markedDone(useWaiting(`/erp/${space}`, list), space);

/** "3 mars · en retard de 2 j". */
export function useDueText() {
  const t = useTranslations("app.coque.activities");
  const { dayMonth } = useDates();
  return (deadline: string, today: string): string => {
    const days = daysBetween(today, deadline);
    const distance = days < 0 ? t("late", { days: -days }) : days > 0 ? t("dueIn", { days }) : t("dueToday");
    return `${dayMonth(deadline)} · ${distance}`;
  };
}

/** Marks an activity done, from wherever it shows. `wording`: of a refusal. */
export function useActivityDone(space: string, wording?: Wording): (mark: ActivityMark) => Promise<unknown> {
  const t = useTranslations("erp.accueil.activity");
  const errorText = useErrorText();
  const aboutOf = ({ id }: Pick<ActivityMark, "id">) => `activity ${space} ${id}`;
  const tellDone = (mark: ActivityMark) => toast.show({ message: t("done"), tone: "success", about: aboutOf(mark) });
  const { mutateAsync } = useOfflineMutation<ActivityMark>({
    path: ({ id }) => `/erp/${space}/accueil/activites/${id}/done`,
    body: ({ feedback }: ActivityMark) => (feedback?.trim() ? { feedback: feedback.trim() } : {}),
    label: ({ title }) => t("outboxLabel", { title }),
    invalidate: ["accueil", "badges", "chatter"].map((part) => ["erp", space, part]),
    optimistic: ({ patch = [] }) => applyPatches(patch),
    onSent: (_, mark) => tellDone(mark),
    onSaved: tellDone,
    onQueued: (_, mark) => toast.show({ message: t("queued"), about: aboutOf(mark) }),
  });
  return (mark) =>
    mutateAsync(mark).catch((failure) =>
      toast.show({ message: errorText(failure, wording), tone: "danger", about: aboutOf(mark) }),
    );
}
