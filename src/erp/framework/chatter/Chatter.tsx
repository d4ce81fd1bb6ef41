import { useQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import { type ChatterKind, chatterServesAttachments } from "@/contract/chatter";
import { ERROR_CODES } from "@/contract/errors";
import { ApiError } from "@/core/apiError";
import { useMarkedDone } from "@/erp/framework/activities";
import { QueryState } from "@/erp/framework/states";
import { useWaiting } from "@/erp/framework/writes/useWaiting";
import { ActivitiesSection } from "./ActivitiesSection";
import { AttachmentsSection } from "./AttachmentsSection";
import { ChatterSection } from "./ChatterSection";
import { chatterRead, pendingOf } from "./data";
import { HistorySection } from "./HistorySection";

export type ChatterSections = ("activities" | "history" | "attachments")[];
type ChatterProps = {
  space: string;
  kind: ChatterKind;
  id: number;
  sections?: ChatterSections; // all
};

const ALL: ChatterSections = ["activities", "history", "attachments"];

/** What is planned, said and filed about a record: the foot of its screen. */
export function Chatter({ space, kind, id, sections = ALL }: ChatterProps) {
  const t = useTranslations("app.form.chatter");
  const place = { space, kind, id };
  const read = chatterRead(place);
  const query = useQuery(read);
  const waiting = useWaiting(`/erp/${space}`, read.queryKey);
  const done = useMarkedDone(space, read.queryKey);
  if (!query.data) {
    if (isNotServed(query.error)) return null;
    return (
      <ChatterSection title={t("history")}>
        <QueryState query={query} rows={3} />
      </ChatterSection>
    );
  }

  const given = { place, page: query.data, pending: pendingOf(waiting, place, query.data), done };
  return (
    <>
      {sections.includes("activities") && <ActivitiesSection {...given} />}
      {sections.includes("history") && <HistorySection {...given} />}
      {sections.includes("attachments") && chatterServesAttachments(kind) && <AttachmentsSection {...given} />}
    </>
  );
}

/** A space whose ERP lacks the component that answers here has no chatter to show. */
const isNotServed = (failure: unknown): boolean =>
  failure instanceof ApiError &&
  [ERROR_CODES.refusedInWords, ERROR_CODES.erpFailed].some((code) => code === failure.code) &&
  failure.message.includes("tembra.mobile.chatter");
