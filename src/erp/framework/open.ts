import { type Href, router } from "expo-router";
import { steadyNow } from "@/core/steadyNow";
import { tabOfAddress } from "@/shell/navigation/links";
import { currentTab, openInTab, tabOfRoute } from "@/shell/navigation/tabs";
import { isSecondTap, placeChanged, SECOND_TAP } from "@/ui/secondTap";
import { RECORDS, type RecordName } from "./record/recordKinds";

let last: { href: string; at: number } | null = null;

/** Opens a screen. From above the tabs, one that lies in a tab opens inside it. */
export function openScreen(href: Href): void {
  const target = JSON.stringify(href);
  const now = steadyNow();
  const isOnItsWay = last?.href === target && now - last.at < SECOND_TAP;
  if (isOnItsWay || isSecondTap()) return;
  last = { href: target, at: now };
  placeChanged(); // a slow phone draws it later, and hears of the second tap later still
  const tab = tabOfRoute(tabOfAddress(href) ?? "");
  if (tab && tab !== currentTab()) openInTab(tab, href);
  else router.push(href);
}

/** A text as a parameter of a screen: the router decodes it twice, and a percent sign would pass for an escape. */
export const paramText = (text: string): string => text.replaceAll("%", "%25");

export const hrefOf = (space: string, name: RecordName, id: number): Href =>
  `/erp/${space}/${RECORDS[name].route.replace(/\[\w+\]$/, String(id))}` as Href;

export const openRecord = (space: string, name: RecordName, id: number, screen?: "modifier"): void =>
  openScreen((screen ? `${hrefOf(space, name, id)}/${screen}` : hrefOf(space, name, id)) as Href);

/** Back, or to the list when nothing lies beneath: a notification may have opened this screen. */
export function leaveScreen(list: string): void {
  if (router.canGoBack()) router.back();
  else router.dismissTo(list as Href);
}
