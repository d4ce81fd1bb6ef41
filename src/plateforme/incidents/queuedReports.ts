import type { Space } from "@/contract/spaces";
import type { Phase, Unread } from "@/erp/framework/writes/useWaiting";

const REPORT = /^\/spaces\/([^/]+)\/incidents\/?$/;

export type QueuedReport = { id: string; title: string; subdomain?: string; phase: Phase };

/** The reports among the writes that the list doesn't hold yet, of one space or of all. */
export function queuedReports(
  items: Pick<Unread, "id" | "path" | "body" | "label" | "phase">[],
  spaces: Pick<Space, "id" | "subdomain">[],
  only?: string,
): QueuedReport[] {
  return items.flatMap(({ id, path, body, label, phase }) => {
    const space = REPORT.exec(path)?.[1];
    if (!space || (only && space !== only)) return [];
    const title = (body as { title?: string } | undefined)?.title || label;
    return [{ id, title, phase, subdomain: spaces.find((one) => one.id === space)?.subdomain }];
  });
}
