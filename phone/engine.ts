// The phone's JavaScript engine, played by a context of Node's: what Hermes lacks is taken out, and the phone keeps its time.

import { clearTimeout, setInterval, setTimeout } from "node:timers";
import { setImmediate as turn } from "node:timers/promises";
import vm from "node:vm";

// biome-ignore lint/suspicious/noExplicitAny: what the app's code hands over has no types here
export type Any = any;
export type Report = (kind: "exception" | "error" | "text", message: string) => void;

/** What Node has and Hermes hasn't. Its `Intl` has four members, and writes the ordinary symbol for the narrow one. */
const AS_HERMES = `
  for (const name of ["console", "WebAssembly", "FinalizationRegistry", "SharedArrayBuffer", "Atomics"])
    delete globalThis[name];
  delete Array.prototype.toSorted;
  delete Object.groupBy;
  delete Map.groupBy;
  delete Promise.withResolvers;
  for (const name of Object.getOwnPropertyNames(Intl))
    if (!/^(Collator|DateTimeFormat|NumberFormat|getCanonicalLocales)$/.test(name)) delete Intl[name];
  const { NumberFormat } = Intl;
  const asOrdinary = (options) =>
    options?.currencyDisplay === "narrowSymbol" ? { ...options, currencyDisplay: "symbol" } : options;
  Intl.NumberFormat = function (locale, options) {
    return new NumberFormat(locale, asOrdinary(options));
  };
  Intl.NumberFormat.supportedLocalesOf = NumberFormat.supportedLocalesOf;`;

/** Timers up to this long are work that a screen waits for; longer ones let a notice fade, keep a copy or ask again. */
const SOON_MS = 500;

export type Engine = ReturnType<typeof createEngine>;

export function createEngine(report: Report) {
  const context: Any = vm.createContext({});
  vm.runInContext(`{ ${AS_HERMES} }`, context);
  const global: Any = vm.runInContext("globalThis", context);
  const timers = new Map<number, { timer: ReturnType<typeof setTimeout>; isSoon: boolean }>();
  let lastTimer = 0;
  let underWay = 0; // calls of the native side that haven't answered yet
  let isRunning = true;

  /** Calls the app's code. What it throws ends a real app. */
  function call(run: (...given: Any[]) => unknown, ...given: unknown[]): unknown {
    if (!isRunning) return undefined;
    try {
      return run(...given);
    } catch (failure) {
      report("exception", String((failure as Error)?.stack ?? failure));
    }
  }

  function setTimer(run: (...given: Any[]) => unknown, ms = 0, isRepeated: boolean, given: unknown[]): number {
    const id = ++lastTimer;
    if (!isRunning) return id;
    const fire = () => {
      if (!isRepeated) timers.delete(id);
      call(run, ...given);
    };
    const timer = isRepeated ? setInterval(fire, Math.max(ms, 10)) : setTimeout(fire, ms);
    timers.set(id, { timer, isSoon: !isRepeated && ms <= SOON_MS });
    return id;
  }
  function clearTimer(id: number): void {
    clearTimeout(timers.get(id)?.timer);
    timers.delete(id);
  }

  /** An answer of the native side: in a later turn, and never once the app has been killed. */
  function later<T>(work: () => T | Promise<T>): Promise<T> {
    underWay += 1;
    return new global.Promise(async (resolve: (value: T) => void, reject: (failure: unknown) => void) => {
      await turn();
      try {
        const value = await work();
        if (isRunning) resolve(value);
      } catch (failure) {
        if (isRunning) reject(failure instanceof Error ? new global.Error(failure.message) : failure);
      }
      underWay -= 1;
    });
  }

  const startedAt = performance.now();
  Object.assign(global, {
    setTimeout: (run: () => void, ms?: number, ...given: unknown[]) => setTimer(run, ms, false, given),
    setInterval: (run: () => void, ms?: number, ...given: unknown[]) => setTimer(run, ms, true, given),
    clearTimeout: clearTimer,
    clearInterval: clearTimer,
    requestAnimationFrame: (run: (now: number) => void) =>
      setTimer(() => run(performance.now() - startedAt), 16, false, []),
    cancelAnimationFrame: clearTimer,
    performance: { now: () => performance.now() - startedAt },
    nativePerformanceNow: () => performance.now() - startedAt,
    nativeLoggingHook: (text: string, level: number) => level >= 3 && report("error", text),
    HermesInternal: { hasPromise: () => true },
    TextEncoder: class {
      encode = (text = "") => bytes(Buffer.from(text));
    },
  });

  /** Bytes as the app's own code makes them. */
  const bytes = (data: Uint8Array): Uint8Array => new global.Uint8Array(data);

  return {
    global,
    call,
    later,
    bytes,
    run: (code: string, filename: string) => vm.runInContext(code, context, { filename }),
    /** Nothing is under way that would change what is shown. */
    isIdle: () => underWay === 0 && ![...timers.values()].some(({ isSoon }) => isSoon),
    /** As the system kills an app: at once, and in the middle of anything. */
    kill() {
      isRunning = false;
      for (const id of timers.keys()) clearTimer(id);
    },
  };
}
