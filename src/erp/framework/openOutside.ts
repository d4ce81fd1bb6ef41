import { openBrowserAsync } from "expo-web-browser";
import { Linking } from "react-native";
import { BROWSER } from "@/core/auth";

type Kind = "tel" | "sms" | "mailto" | "web";

const digitsOf = (number: string) => number.replace(/[^\d+]/g, "");
const escaped = (address: string) => address.replace(/[%?&#]/g, encodeURIComponent);

/** The address by which the phone calls, writes to or opens something; none for an unknown scheme. */
export function outsideUrl(kind: Kind, value: string, subject?: string): string | null {
  const text = value.trim();
  if (kind === "tel" || kind === "sms") return `${kind}:${digitsOf(text)}`;
  if (kind === "mailto") return `mailto:${escaped(text)}${subject ? `?subject=${encodeURIComponent(subject)}` : ""}`;
  if (/^https?:/i.test(text)) return text;
  return /^[a-z][a-z\d+.-]*:/i.test(text) && !/^[\w.-]+:\d+(\/|$)/.test(text) ? null : `https://${text}`;
}

/** In the app's own browser. What can't be opened is ignored. */
export function openPage(address: string): void {
  const url = outsideUrl("web", address);
  if (url) void openBrowserAsync(url, BROWSER).catch(() => undefined);
}

/** What the phone can't open is ignored. */
export function openOutside(kind: Kind, value: string | null | undefined, subject?: string): void {
  const url = value && outsideUrl(kind, value, subject);
  if (url) void Linking.openURL(url).catch(() => undefined);
}
