import { config } from "@/core/config";

const ANSWER_WITHIN = 15_000;
const ASK_AGAIN = 60_000;
const ASK_AGAIN_WHEN_SILENT = 5000;
const GATEWAY_FAILURES = [502, 503, 504];

/**
 * Any answer of the platform counts, a refusal too. A gateway with no platform behind it serves a shop like no network:
 * writes then wait, where eight failures would stop them.
 */
const isAnswering = (signal: AbortSignal): Promise<boolean> =>
  fetch(`${config.apiUrl}/`, { method: "HEAD", cache: "no-store", signal }).then(
    ({ status }) => !GATEWAY_FAILURES.includes(status),
    () => false,
  );

/**
 * Asks the platform now and then whether it answers, and tells each time. The network library's own check won't do:
 * it leaves another round behind at each change of network, and the old rounds contradict the new one.
 */
export function followPlatform(tell: (isAnswering: boolean) => void) {
  let question: AbortController | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function rest(): void {
    question?.abort();
    question = undefined;
    clearTimeout(timer);
  }
  async function ask(): Promise<void> {
    rest();
    const mine = new AbortController();
    question = mine;
    timer = setTimeout(() => mine.abort(), ANSWER_WITHIN);
    const hasAnswered = await isAnswering(mine.signal);
    if (question !== mine) return; // the network has changed meanwhile
    clearTimeout(timer);
    timer = setTimeout(ask, hasAnswered ? ASK_AGAIN : ASK_AGAIN_WHEN_SILENT);
    tell(hasAnswered);
  }
  return { ask, rest };
}
