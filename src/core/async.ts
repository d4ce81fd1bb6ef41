/** Runs works one after another, in call order; a failure does not break the chain. */
export function serial() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(work: () => Promise<T>): Promise<T> => {
    const run = last.then(work);
    last = run.catch(() => undefined);
    return run;
  };
}

/** Callers share one run; it is forgotten once it has settled. */
export function shared<T>(work: () => Promise<T>) {
  let running: Promise<T> | undefined;
  return () =>
    (running ??= work().finally(() => {
      running = undefined;
    }));
}

/** One run at a time; asked for while it runs, it makes one more pass. */
export function drain(pass: () => Promise<void>) {
  let running: Promise<void> | undefined;
  let again = false;
  async function run() {
    try {
      do {
        again = false;
        await pass();
      } while (again);
    } finally {
      running = undefined;
    }
  }
  return () => {
    again = true;
    return (running ??= run());
  };
}

/** Time as the modules that wait see it, so that tests can move it. `after` returns its undo. */
export type Clock = { now(): number; after(ms: number, run: () => void): () => void };

export const phoneClock: Clock = {
  now: () => Date.now(),
  after(ms, run) {
    const timer = setTimeout(run, ms);
    return () => clearTimeout(timer);
  },
};

/** The promise's value, or undefined once `ms` have passed or it has failed. */
export function within<T>(clock: Clock, ms: number, promise: Promise<T>): Promise<T | undefined> {
  return new Promise((resolve) => {
    const stop = clock.after(ms, () => resolve(undefined));
    promise.then(resolve, () => resolve(undefined)).finally(stop);
  });
}
