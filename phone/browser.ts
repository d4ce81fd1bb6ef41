// The phone's browser at the sign-in provider's page. The system hands the app only links that its manifest asks for.
import type { ExpoConfig } from "expo/config";
import type { Phone } from "./phone";

type Filters = NonNullable<ExpoConfig["android"]>["intentFilters"];

/** Whether the app, and not the website, opens an address. */
export function isAppLink(url: string, filters: Filters = []): boolean {
  const { protocol, hostname, port, pathname } = new URL(url);
  return filters
    .flatMap(({ data = [] }) => data)
    .some(
      ({ scheme, host, port: asked = "", path = pathname, pathPrefix = "" }) =>
        `${scheme}:` === protocol &&
        host === hostname &&
        asked === port &&
        path === pathname &&
        pathname.startsWith(pathPrefix),
    );
}

/** Signs a person in, and follows where the provider leads. No link opens the app: the person comes back by themselves. */
export async function signInAt(address: string, who: string, phone: Phone): Promise<void> {
  phone.inBackground(true);
  const cookies = new Map<string, string>();
  let url = address;
  while (url.startsWith(new URL(address).origin)) {
    const answer = await fetch(url, { redirect: "manual", headers: { cookie: [...cookies.values()].join("; ") } });
    for (const cookie of answer.headers.getSetCookie()) cookies.set(cookie.split("=")[0]!, cookie.split(";")[0]!);
    const next = answer.headers.get("location");
    url = next ? new URL(next, url).href : `${url}/${who}`; // the provider's page has a link for each person
  }
  if (isAppLink(url, phone.appLinks)) phone.openLink(url);
  phone.inBackground(false);
}
