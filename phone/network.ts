// The phone's line to the platform, with the habits of Android's HTTP client and of Expo's `fetch` above it.
import http from "node:http";
import type { Any, Engine } from "./engine";
import { type Answer, createHttpCache, type Headers } from "./httpCache";

type Sent = { method: string; url: string; headers: Headers; body?: Buffer };
/** `share`: how much of the body arrives before the line breaks. `times`: for how many answers. */
type Break = { pattern: RegExp; share: number; times: number };

const headersOf = (response: http.IncomingMessage): Headers =>
  Object.fromEntries(Object.entries(response.headers).map(([name, value]) => [name, String(value)]));

export type Line = ReturnType<typeof createLine>;

export function createLine() {
  let isUp = true;
  const breaks: Break[] = [];
  let brokenOff = 0;
  const calls = new Set<http.ClientRequest>();
  const cache = createHttpCache();

  /** `onHead` hears of the answer before its body is there. Never fails after that: what has arrived is the body. */
  function send({ method, url, headers, body }: Sent, onHead: (answer: Answer) => void, signal?: AbortSignal) {
    return new Promise<Answer>((done, fail) => {
      if (!isUp) return fail(new Error(`Unable to resolve host "${new URL(url).hostname}"`));
      const broken = breaks.find(({ pattern, times }) => times > 0 && pattern.test(`${method} ${url}`));
      const condition = broken ? {} : cache.conditionFor(method, url, headers);
      const length = body && { "content-length": String(body.length) };
      const call = http.request(url, {
        method,
        headers: { ...headers, ...condition, ...length },
        agent: false,
        signal,
      });
      calls.add(call);
      call.on("close", () => calls.delete(call));
      call.on("error", fail); // before the headers
      call.on("response", (response) => {
        call.off("error", fail).on("error", () => {});
        const { statusCode: status = 0, statusMessage: statusText = "" } = response;
        const head = { status, statusText, headers: headersOf(response) };
        const isKept = status === 304 && "if-none-match" in condition;
        if (!isKept) onHead({ ...head, body: Buffer.alloc(0) });
        const parts: Buffer[] = [];
        response.on("data", (part) => parts.push(part));
        response.on("error", () => {});
        response.on("close", () => {
          const whole = Buffer.concat(parts);
          if (broken) {
            broken.times -= 1;
            brokenOff += 1;
            return done({ ...head, body: whole.subarray(0, Math.floor(whole.length * broken.share)) });
          }
          if (!response.complete) return done({ ...head, body: whole });
          const answer = cache.answerFor(method, url, condition, { ...head, body: whole });
          if (isKept) onHead(answer);
          done(answer);
        });
      });
      call.end(body);
    });
  }

  return {
    send,
    askedOfCache: cache.asked,
    /** Answers to such a request ("POST …/contacts") break off after their headers. */
    breakOff: (pattern: RegExp, { share = 0, times = 1 } = {}) => void breaks.push({ pattern, share, times }),
    broken: () => brokenOff,
    setUp(next: boolean) {
      isUp = next;
      if (!isUp) for (const call of calls) call.destroy();
    },
    hangUp: () => calls.forEach((call) => void call.destroy()),
  };
}

/** Expo's `fetch`. Its `text()` never fails: after a broken line or an abort it gives what has arrived. */
export function fetchModule(engine: Engine, line: Line, SharedObject: Any) {
  const { later, bytes } = engine;
  class NativeResponse extends SharedObject {
    declare head: Answer;
    declare whole: Promise<Answer>;
    get _rawHeaders() {
      return Object.entries(this.head.headers);
    }
    get status() {
      return this.head.status;
    }
    get statusText() {
      return this.head.statusText;
    }
    get url() {
      return "";
    }
    get redirected() {
      return false;
    }
    text() {
      return later(async () => (await this.whole).body.toString());
    }
    arrayBuffer() {
      return later(async () => bytes((await this.whole).body).buffer);
    }
  }
  class NativeRequest extends SharedObject {
    stop = new AbortController();
    constructor(response: NativeResponse) {
      super();
      this.response = response;
    }
    cancel() {
      this.stop.abort();
    }
    start(url: string, { method, headers }: { method: string; headers: [string, string][] }, body: Uint8Array | null) {
      const { response, stop } = this;
      return later(
        () =>
          new Promise<void>((hasHead, fail) => {
            const strange = headers.find(([, value]) => typeof value !== "string" || /[^\t -~]/.test(value));
            if (strange) throw new Error(`Unexpected char in ${strange[0]} value`);
            if (!/^https?:\/\/[^/]/.test(url)) throw new Error(`Expected URL scheme 'http' or 'https': ${url}`);
            const named = Object.fromEntries(headers.map(([name, value]) => [name.toLowerCase(), value]));
            const sent = { method, url, headers: named, body: body ? Buffer.from(body) : undefined };
            const onHead = (head: Answer) => {
              response.head = head;
              hasHead();
            };
            response.whole = line.send(sent, onHead, stop.signal);
            response.whole.then(() => response.emit("readyForJSFinalization"), fail);
          }),
      );
    }
  }
  return { NativeRequest, NativeResponse };
}
