import { useEffect, useState } from "react";
import { AppState } from "react-native";

/**
 * What a function tells by the clock, asked again every so many milliseconds, and when the app comes back to the front: a
 * phone stops the timers meanwhile. The component is drawn anew only when the answer is another.
 */
export function useClock<Answer extends string | number>(ask: () => Answer, every: number): Answer {
  const [answer, setAnswer] = useState(ask);
  useEffect(() => {
    const askAgain = () => setAnswer(ask);
    const timer = setInterval(askAgain, every);
    const front = AppState.addEventListener("change", askAgain);
    return () => {
      clearInterval(timer);
      front.remove();
    };
  }, [ask, every]);
  return answer;
}

/** The time. */
export const useNow = (every: number): number => useClock(Date.now, every);
