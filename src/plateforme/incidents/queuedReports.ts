import type { Space } from "@/contract/spaces";
import type { OutboxItem } from "@/offline/outbox/records";

const REPORT = /^\/spaces\/([^/]+)\/incidents\/?$/;

export type QueuedReport = { id: string; title: string; subdomain?: string };

/** The reports among the writes that wait, of one space or of all. */
export function queuedReports(
  items: Pick<OutboxItem, "id" | "path" | "body" | "label">[],
  spaces: Pick<Space, "id" | "subdomain">[],
  only?: string,
): QueuedReport[] {
  return items.flatMap(({ id, path, body, label }) => {
    const space = REPORT.exec(path)?.[1];
    if (!space || (only && space !== only)) return [];
    const title = (body as { title?: string } | undefined)?.title || label;
    return [{ id, title, subdomain: spaces.find((one) => one.id === space)?.subdomain }];
  });
}
