import { observable } from "@/core/observable";

/** A tapped notification that waits for the app to be ready. */
export type PendingPush = {
  route: string;
  messageId?: string;
  subdomain?: string;
  kind: unknown;
  channelId: unknown;
};
type PushState = {
  token: string | null; // the one registered last
  simulated: boolean;
  registeredFor: string | null; // person, language and token
  pending: PendingPush | null;
  launchChecked: boolean;
};

export const pushState = observable<PushState>({
  token: null,
  simulated: true,
  registeredFor: null,
  pending: null,
  launchChecked: false,
});

/** Did a notification open the app? Not known before `checked`. While `pending`, its screen is still to open. */
export function usePushLaunch(): { checked: boolean; pending: boolean } {
  const { launchChecked, pending } = pushState.useValue((state) => state);
  return { checked: launchChecked, pending: pending !== null };
}
