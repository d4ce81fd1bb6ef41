import { useIsRestoring } from "@tanstack/react-query";
import Lock from "lucide-react-native/icons/lock";
import SearchX from "lucide-react-native/icons/search-x";
import type { ReactNode } from "react";
import { useTranslations } from "use-intl";
import { EmptyState, type EmptyStateProps, NotYetSeenState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { errorCode } from "@/ui/errorCode";
import type { Icon } from "@/ui/icon";
import { Screen } from "@/ui/Screen";
import { SkeletonList } from "@/ui/SkeletonList";
import { type ReadState, stateOf } from "@/ui/stateOf";
import { leaveScreen } from "./open";
import type { RecordState } from "./record/records";

export type AnyQuery = ReadState & { refetch(): Promise<unknown> };
export type Empty = Pick<EmptyStateProps, "icon" | "title" | "body" | "action">;
type Gate = {
  query: AnyQuery;
  rows?: number; // of the skeleton
  avatar?: boolean; // true
};

/** What a read shows, with the phone's own copy still being fetched counted as loading. */
function useStateOf(query: AnyQuery) {
  const isRestoring = useIsRestoring();
  const state = stateOf(query);
  return state === "idle" && isRestoring ? "loading" : state;
}

export const NotYetSeen = () => <NotYetSeenState />;

export function NoAccess({ icon = Lock, body }: { icon?: Icon | null; body?: string }) {
  const t = useTranslations("app.ui.error");
  return <EmptyState icon={icon ?? undefined} title={t("deniedTitle")} body={body ?? t("deniedBody")} />;
}

export function NotFound() {
  const t = useTranslations("erp.employes.shared");
  return <EmptyState icon={SearchX} title={t("notFoundTitle")} body={t("notFoundBody")} />;
}

type QueryStateProps = Gate & {
  children?: ReactNode; // for a refused right
  missing?: Empty; // also for codes such as "incident_not_found"
};

/** In place of a record's data; nothing once there is some. */
export function QueryState({ query, rows = 4, avatar = true, children, missing }: QueryStateProps) {
  const state = useStateOf(query);
  const isMissing = state === "missing" || (missing && errorCode(query.error).endsWith("_not_found"));
  if (state === "data") return null;
  if (state === "unseen") return <NotYetSeen />;
  if (state === "denied") return children ?? <NoAccess />;
  if (isMissing) return missing ? <EmptyState {...missing} /> : <NotFound />;
  if (state === "failed") return <ErrorState error={query.error} onRetry={query.refetch} />;
  return <SkeletonList rows={rows} avatar={avatar} />;
}

/** In place of a list's rows. */
export function ListFallback({ query, empty, rows = 5, avatar = true }: Gate & { empty: Empty }) {
  const state = useStateOf(query);
  if (state === "unseen") return <NotYetSeen />;
  if (state === "loading") return <SkeletonList rows={rows} avatar={avatar} />;
  if (state === "data" || state === "idle") return <EmptyState {...empty} />;
  return <ErrorState error={query.error} onRetry={query.refetch} />;
}

type StateScreenProps = Partial<Gate> & {
  record?: RecordState<unknown>; // in place of query
  title?: string;
  eyebrow?: string;
  label?: string;
  closed?: Empty | false; // goes before every other state
  denied?: Empty;
  missing?: Empty;
};

/** A whole screen without its data. */
export function StateScreen({ record, title, eyebrow, label, closed, ...own }: StateScreenProps) {
  const { rows, avatar = false, denied, missing } = own;
  const query = own.query ?? record?.query;
  return (
    <Screen back={record ? () => leaveScreen(record.list) : true} title={title} eyebrow={eyebrow} label={label}>
      {closed ? (
        <EmptyState {...closed} />
      ) : (
        query && (
          <QueryState query={query} rows={rows} avatar={avatar} missing={missing}>
            {denied && <EmptyState {...denied} />}
          </QueryState>
        )
      )}
    </Screen>
  );
}
