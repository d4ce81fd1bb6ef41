import { type QueryClient, type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";
import type { WriteFile } from "@/core/api";
import { sessions } from "@/core/auth/auth";
import { offlineWrite, whenOver } from "./phoneOutbox";
import type { OutboxItem } from "./records";
import { useIntentKeys } from "./useOutbox";
import type { WriteResult } from "./writes";

type Of<Variables, Value> = Value | ((variables: Variables) => Value);
type Ending = (isApplied: boolean) => void;
/** By its end somebody else may be signed in: nothing of it enters their cache. */
type Started = { session: ReturnType<typeof sessions.current>; end?: Ending };

export type OfflineMutationOptions<Variables, Answer> = {
  method?: string;
  path: Of<Variables, string>;
  body?: unknown; // a function is given the variables; absent: the variables themselves
  files?: (variables: Variables) => WriteFile[] | undefined;
  after?: (variables: Variables) => number | undefined; // the request's
  label: Of<Variables, string>; // in the outbox's lists
  invalidate?: Of<Variables, QueryKey[]>;
  requiresOnline?: boolean; // it fails without the network, in place of waiting for it
  /** Shows the change at once. Gives what hears how the write ended. */
  optimistic?: (variables: Variables, queryClient: QueryClient) => Ending | undefined;
  onQueued?: (item: OutboxItem, variables: Variables) => void;
  onSaved?: (variables: Variables) => void;
  onSent?: (answer: Answer, variables: Variables) => void;
};

const resolve = <Variables, Value>(value: Of<Variables, Value>, variables: Variables): Value =>
  typeof value === "function" ? (value as (variables: Variables) => Value)(variables) : value;

const isOver = ({ session }: Started) => session !== sessions.current();

/** A component's write that may wait for the network. */
export function useOfflineMutation<Variables = void, Answer = unknown>(
  options: OfflineMutationOptions<Variables, Answer>,
) {
  const { method = "POST", path, files, after, label, invalidate = [], requiresOnline } = options;
  const keys = useIntentKeys();
  const queryClient = useQueryClient();
  return useMutation<WriteResult<Answer>, Error, Variables, Started>({
    mutationFn: (variables) => {
      const body = "body" in options ? resolve(options.body, variables) : variables;
      const request = {
        method,
        path: resolve(path, variables),
        body,
        files: files?.(variables),
        after: after?.(variables),
      };
      const about = { label: resolve(label, variables), invalidate: resolve(invalidate, variables) };
      return offlineWrite(request, { ...about, requiresOnline, keys }) as Promise<WriteResult<Answer>>;
    },
    onMutate: (variables) => ({
      session: sessions.current(),
      end: options.optimistic?.(variables, queryClient),
    }),
    onError: (_, __, started) => {
      if (started && !isOver(started)) started.end?.(false);
    },
    onSuccess(result, variables, started) {
      if (isOver(started)) return;
      // A queued write leaves what it showed in place: the outbox refreshes once it is through.
      if (result.status === "queued") {
        if (started.end) whenOver(result.id, started.end);
        return options.onQueued?.(result.item, variables);
      }
      started.end?.(true);
      for (const queryKey of resolve(invalidate, variables)) void queryClient.invalidateQueries({ queryKey });
      if (result.status === "sent") options.onSent?.(result.data, variables);
      else options.onSaved?.(variables);
    },
  });
}
