import type { QueryKey } from "@tanstack/react-query";
import { decidedWrite } from "@/erp/framework/writes/decidedWrite";
import { type OfflineMutationOptions, useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import { useAsker } from "@/offline/useAsker";
import { ADMIN_KEY } from "@/plateforme/teamCounters";
import { type ToastTone, toast } from "@/ui/toast";
import { useErrorMessage } from "./useErrorMessage";

type Request<Variables, Answer> = Pick<
  OfflineMutationOptions<Variables, Answer>,
  "method" | "path" | "body" | "onSent"
>;
type AdminWrite<Variables, Answer> = Request<Variables, Answer> & {
  about: QueryKey; // what it changes: a space, an incident, a request
  makes?: true; // something new each time, such as a reply; else it sets a state
  done: string | ((variables: Variables) => string); // told once it is applied
  onFailed?: (text: string) => void; // in place of a passing notice
};

/** A write of the team's console. It needs the network, and makes everything that the console shows stale. */
export function useAdminWrite<Variables = void, Answer = unknown>(options: AdminWrite<Variables, Answer>) {
  const { about, makes, done, onFailed = tellFailure, ...request } = options;
  const errorMessage = useErrorMessage();
  const asker = useAsker();
  const write = useOfflineMutation<Variables, Answer>({
    ...request,
    label: "", // it never waits in the outbox
    invalidate: [ADMIN_KEY],
    requiresOnline: true,
    write: (sent) => decidedWrite({ key: about, refresh: [ADMIN_KEY] }, sent, { makes }),
  });
  return {
    isRunning: write.isPending,
    running: write.isPending ? write.variables : undefined,
    /** True: it is applied. False: it isn't, and the person was told why. */
    async run(variables: Variables): Promise<boolean> {
      const asked = asker();
      try {
        await write.mutateAsync(variables);
      } catch (failure) {
        if (!asked.isOver()) onFailed(errorMessage(failure));
        return false;
      }
      if (!asked.isOver()) tell(typeof done === "function" ? done(variables) : done, "success");
      return true;
    },
  };
}

/** What came of the last write takes the place of what came of the one before. */
const tell = (message: string, tone: ToastTone) => toast.show({ message, tone, about: "console" });
const tellFailure = (message: string) => tell(message, "danger");
