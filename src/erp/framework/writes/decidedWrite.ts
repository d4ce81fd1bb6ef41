import type { QueryKey } from "@tanstack/react-query";
import { WRITE_TIMEOUT_MS } from "@/core/api";
import { fingerprintOf } from "@/offline/outbox/intentKeys";
import { offlineWrite } from "@/offline/outbox/phoneOutbox";
import type { WriteRequest } from "@/offline/outbox/records";
import type { WriteResult } from "@/offline/outbox/writes";
import { queryClient } from "@/offline/queryClient";
import { refreshed } from "@/offline/reads";
import type { NewDecision } from "./createDecisions";
import { decisions, subjectOf } from "./decisions";

type Subject = { key: QueryKey; refresh: QueryKey[] };
type About = Partial<Pick<NewDecision, "verb" | "makes">> & {
  queue?: string; // its label in the outbox; without one it needs the network
  /**
   * For a write whose answer may be a question: reads whether it was applied. Asked when the space says "applied
   * before", since the lost answer may have been that question. Fails when it can't be read.
   */
  wasApplied?(): Promise<boolean>;
};

const isWithin = (key: QueryKey, prefix: QueryKey) => prefix.every((part, index) => key[index] === part);

/**
 * Sends what a person decided about a subject: pressed again after a lost answer, it is still the same decision. When no
 * answer comes, all that a success would have made stale is read again.
 */
export async function decidedWrite<Answer>(
  subject: Subject,
  request: WriteRequest,
  about: About = {},
): Promise<WriteResult<Answer>> {
  const { verb = "", makes, queue, wasApplied } = about;
  const touched = [subject.key, ...subject.refresh];
  const isTouched = (name: string) => touched.some((prefix) => isWithin(JSON.parse(name), prefix));
  const decision = {
    request: fingerprintOf(request),
    verb,
    body: request.body,
    makes,
    takes: request.timeoutMs ?? WRITE_TIMEOUT_MS,
    shown: queryClient.getQueryData(subject.key),
  };
  const sending = await decisions.begin(subjectOf(subject.key), decision, isTouched, !!wasApplied);
  const options = { label: queue ?? verb, invalidate: touched, requiresOnline: !queue, keys: sending.keys };
  try {
    const result = (await offlineWrite(request, options)) as WriteResult<Answer>;
    if (result.status !== "saved" || !wasApplied) return result;
    const isApplied = await wasApplied();
    sending.end();
    if (isApplied) return result;
  } finally {
    if (sending.over()) void refreshed(...touched);
  }
  return decidedWrite(subject, request, about); // a question that was never heard is asked anew
}
