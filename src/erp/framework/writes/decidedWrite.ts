import { partialMatchKey, type QueryKey } from "@tanstack/react-query";
import { WRITE_TIMEOUT_MS } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { sessions } from "@/core/auth/auth";
import { fingerprintOf } from "@/offline/outbox/intentKeys";
import { noteWrite, offlineWrite } from "@/offline/outbox/phoneOutbox";
import type { WriteRequest } from "@/offline/outbox/records";
import type { WriteResult } from "@/offline/outbox/writes";
import { queryClient } from "@/offline/queryClient";
import { refreshed } from "@/offline/reads";
import type { NewDecision } from "./createDecisions";
import { decisions, subjectOf } from "./decisions";

type Subject = { key: QueryKey; refresh: QueryKey[] };
type About = Partial<Pick<NewDecision, "verb" | "makes">> & {
  queue?: string; // its label in the outbox; without one it needs the network
  label?: string; // of something new that needs the network: under it the lists show it until they hold it
  turn?: Promise<unknown>; // sent only then. What may wait lies on the phone from now on
  /**
   * Reads whether it stands, when the space says "applied before": the lost answer may have been a question, or
   * somebody may have undone it since. Fails when that can't be read.
   */
  wasApplied?(): Promise<boolean>;
};

/**
 * Sends what a person decided about a subject: pressed again after a lost answer, it is still the same decision. When no
 * answer comes, all that a success would have made stale is read again.
 */
export async function decidedWrite<Answer>(
  subject: Subject,
  request: WriteRequest,
  about: About = {},
): Promise<WriteResult<Answer>> {
  const { verb = "", makes, queue, label = "", wasApplied, turn } = about;
  const touched = [subject.key, ...subject.refresh];
  const session = sessions.current();
  const noting = turn && queue ? noteWrite(request, { label: queue, invalidate: touched }) : undefined;
  await turn;
  if (sessions.current() !== session) throw new ApiError(401, "session_expired"); // nothing leaves in the next person's name
  const noted = await noting;
  const isTouched = (name: string) => touched.some((prefix) => partialMatchKey(JSON.parse(name), prefix));
  const decision = {
    request: fingerprintOf(request),
    verb,
    body: request.body,
    makes,
    takes: request.timeoutMs ?? WRITE_TIMEOUT_MS,
    shown: queryClient.getQueryData(subject.key),
    key: noted?.id,
  };
  const sending = await decisions.begin(subjectOf(subject.key), decision, isTouched, !!wasApplied);
  const options = { label: queue ?? label, invalidate: touched, requiresOnline: !queue, keys: sending.keys, noted };
  try {
    const result = (await offlineWrite(request, options)) as WriteResult<Answer>;
    if (result.status !== "saved" || !wasApplied) return result;
    const isApplied = await wasApplied();
    sending.end();
    if (isApplied) return result;
  } finally {
    if (sending.over()) void refreshed(...touched);
  }
  return decidedWrite(subject, request, about); // it is decided anew: a question is heard, a refusal told
}
