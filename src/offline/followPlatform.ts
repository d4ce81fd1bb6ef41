import { isWriteAwaited } from "@/core/api";
import { config } from "@/core/config";

const PATIENCE = 10_000; // milliseconds, here and below: for a question, and for the next one
const SLOW = 5000; // so long a request of the app may take before its silence is asked about
const ASK_AGAIN = 60_000;
const ASK_AGAIN_WHEN_SILENT = 5000;
const GATEWAY_FAILURES = [502, 503, 504];

/**
 * Tells whether the platform answers. Whatever the app asks is a question too, and any answer counts, a refusal as well: so
 * the platform is asked only while nothing comes. One silence is no loss yet: it is asked about again before anybody is told.
 * The network library's own check won't do: it leaves another round behind at each change of network, and the old rounds
 * contradict the new one.
 */
export function followPlatform(tell: (isAnswering: boolean) => void) {
  let question: AbortController | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined; // none while the phone has no network
  let isOwed = false; // something was asked, and nothing has come since

  /** The phone has no network: nobody is asked, and an answer that still comes says nothing. */
  function rest(): void {
    question?.abort();
    question = undefined;
    clearTimeout(timer);
    timer = undefined;
  }
  function askIn(pause: number): void {
    rest();
    timer = setTimeout(ask, pause);
  }
  /** A request of the app has left. */
  function asked(): void {
    if (timer && !isOwed) askIn(SLOW);
    isOwed = true;
  }
  /** A gateway with no platform behind it serves a shop like no network: writes then wait, where eight failures would stop them. */
  function answered(status: number): void {
    if (!timer || GATEWAY_FAILURES.includes(status)) return;
    isOwed = false;
    askIn(isWriteAwaited() ? SLOW : ASK_AGAIN); // another answer says nothing about the one that somebody waits for
    tell(true);
  }
  async function ask(): Promise<void> {
    rest();
    isOwed = true;
    const { signal } = (question = new AbortController());
    for (const pause of [ASK_AGAIN_WHEN_SILENT, 0]) {
      const patience = new Promise<void>((isOver) => {
        timer = setTimeout(isOver, PATIENCE);
      });
      await Promise.race([send(signal, pause), patience]); // a slow line may still answer the first while the second is asked
      if (signal.aborted) return; // something has answered, or the network has changed
      clearTimeout(timer);
    }
    askIn(ASK_AGAIN_WHEN_SILENT);
    tell(false);
  }
  /** `pause`: after a gateway's failure. It comes at once, and the platform may only be starting anew. */
  const send = (signal: AbortSignal, pause: number): Promise<void> =>
    fetch(`${config.apiUrl}/`, { method: "HEAD", cache: "no-store", signal }).then(
      ({ status }) => {
        if (signal.aborted) return;
        answered(status);
        return new Promise((isOver) => setTimeout(isOver, pause));
      },
      () => undefined,
    );
  return { ask, rest, asked, answered };
}
