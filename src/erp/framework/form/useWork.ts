import { useRef, useState } from "react";

/** Sending waits for what is under way: a photo being made smaller. */
export function useWork() {
  const works = useRef(new Set<Promise<unknown>>());
  const [isWaiting, setWaiting] = useState(false);
  return {
    isWaiting,
    wait(work: Promise<unknown>) {
      works.current.add(work);
      void work.catch(() => undefined).then(() => works.current.delete(work));
    },
    async first(submit: () => Promise<void>) {
      if (isWaiting) return;
      setWaiting(true);
      await Promise.allSettled([...works.current]);
      setWaiting(false);
      await submit();
    },
  };
}
