import { useState } from "react";
import { readNow } from "@/erp/framework/record/readNow";
import type { Place } from "@/erp/framework/record/records";
import { decidedWrite } from "@/erp/framework/writes/decidedWrite";
import { refreshed } from "@/offline/reads";
import { type Asked, useAsker } from "@/offline/useAsker";
import { type ToastTone, toast } from "@/ui/toast";
import { useErrorMessage } from "./useErrorMessage";

type Of<Variables, Value> = Value | ((variables: Variables) => Value);
type AdminWrite<Variables, Answer, Subject> = {
  about: Place<Subject>; // what it changes: a space, an incident, a request
  method?: "POST" | "PATCH"; // POST
  path: Of<Variables, string>;
  body: Of<Variables, object | undefined>;
  makes?: true; // something new each time, such as a reply; else it sets a state
  /** Whether the state that it sets is there. Asked after a lost answer: a colleague may have undone it since. */
  isSet?(now: Subject, variables: Variables): boolean;
  done: Of<Variables, string>; // told once it is applied
  onSent?(answer: Answer): void;
  onFailed?(text: string, asked: Asked): void; // in place of a passing notice
};

const resolve = <Variables, Value>(value: Of<Variables, Value>, variables: Variables): Value =>
  typeof value === "function" ? (value as (variables: Variables) => Value)(variables) : value;

/** A write of the team's console. It needs the network, and makes everything that the console shows stale. */
export function useAdminWrite<Variables = void, Answer = unknown, Subject = unknown>(
  options: AdminWrite<Variables, Answer, Subject>,
) {
  const { about, method = "POST", path, body, makes, isSet, done, onSent, onFailed = tellFailure } = options;
  const errorMessage = useErrorMessage();
  const asker = useAsker();
  const [running, setRunning] = useState<{ variables: Variables }>();

  /** True: it is applied. False: it isn't, and the person was told why. */
  async function run(variables: Variables): Promise<boolean> {
    const asked = asker();
    const request = { method, path: resolve(path, variables), body: resolve(body, variables) };
    const wasApplied = isSet && (async () => isSet(await readNow(about), variables));
    setRunning({ variables });
    const sent = await decidedWrite<Answer>(about, request, { makes, wasApplied }).then(
      (result) => ({ result }),
      (failure: unknown) => ({ failure }),
    );
    setRunning(undefined);
    const isApplied = "result" in sent;
    if (asked.isOver()) return isApplied;
    void refreshed(...about.refresh); // a refusal often means that a colleague changed it
    if (!isApplied) onFailed(errorMessage(sent.failure), asked);
    else {
      if (sent.result.status === "sent") onSent?.(sent.result.data);
      tell(resolve(done, variables), "success");
    }
    return isApplied;
  }
  return { isRunning: !!running, running: running?.variables, run };
}

/** What came of the last write takes the place of what came of the one before. */
const tell = (message: string, tone: ToastTone) => toast.show({ message, tone, about: "console" });
const tellFailure = (message: string) => tell(message, "danger");
