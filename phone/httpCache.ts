// The disk cache of Android's HTTP client. The app can't turn it off, only ask past it with `Cache-Control: no-cache`.

export type Headers = Record<string, string>; // names in small letters
export type Answer = { status: number; statusText: string; headers: Headers; body: Buffer };

/** Requests with a condition of their own, or that want no copy, pass it by. */
const passesBy = (headers: Headers) =>
  !!headers["if-none-match"] ||
  !!headers["if-modified-since"] ||
  /no-cache|no-store/.test(headers["cache-control"] ?? "");

export function createHttpCache() {
  const kept = new Map<string, Answer>();
  const asked = new Set<string>();
  return {
    /** The addresses for which the app would take a former body as a new one. */
    asked,
    /** What the client adds to a request by itself. */
    conditionFor(method: string, url: string, headers: Headers): Headers {
      if (method !== "GET" || passesBy(headers)) return {};
      asked.add(url);
      const tag = kept.get(url)?.headers.etag;
      return tag ? { "if-none-match": tag } : {};
    },
    /** What the app is given in place of the answer: for a 304 that it didn't ask for, the body that is kept. */
    answerFor(method: string, url: string, condition: Headers, answer: Answer): Answer {
      const copy = kept.get(url);
      if (answer.status === 304 && condition["if-none-match"] && copy)
        return { ...copy, headers: { ...copy.headers, ...answer.headers } };
      const isKept =
        method === "GET" && answer.status === 200 && !/no-store/.test(answer.headers["cache-control"] ?? "");
      if (isKept) kept.set(url, answer);
      return answer;
    },
  };
}
