import { reasonOf } from "@/core/apiError";
import { phoneClock, within } from "@/core/async";
import { push } from "@/core/device/push";
import { getInstallationId } from "@/core/installationId";
import { localStore } from "@/core/localStore";
import { type Locale, MESSAGES } from "@/messages";
import { colors } from "@/ui/theme";
import { pushState } from "./pushState";

export type DeviceToken = { token: string; simulated: boolean };

/** The phone's settings name the channels in the language of the app. */
export async function ensureChannels(locale: Locale): Promise<void> {
  const { socle, push: texts } = MESSAGES[locale].app;
  const { channels } = texts;
  const { channelName, channelDescription } = socle.push;
  await push.setChannels(
    [
      { id: "default", name: channelName, description: channelDescription, isUrgent: true },
      { id: "chats", name: channels.chats, description: channels.chatsDescription, isUrgent: true },
      { id: "activites", name: channels.activities, description: channels.activitiesDescription, isUrgent: false },
    ].map((channel) => ({ ...channel, color: colors.primary })),
  );
}

const REAL_KEY = "tembra.push.token";
const simulatedToken = async () => `simulated:${await getInstallationId()}`;

const PATIENCE = 20_000; // milliseconds; the push service's own requests know no limit

/** Null: there is none, or the person doesn't want it. Undefined: the push service failed. */
async function askForToken(locale: Locale): Promise<string | null | undefined> {
  try {
    await ensureChannels(locale); // Android asks for the permission only once there is a channel
    const token = await push.getToken({ mayAsk: true });
    if (token) await localStore.setJSON(REAL_KEY, token);
    return token;
  } catch (failure) {
    console.warn(`[push] ${reasonOf(failure)}`);
  }
}

async function resolveToken(locale: Locale): Promise<DeviceToken> {
  const earlier = await localStore.getJSON<string>(REAL_KEY);
  const asking = askForToken(locale);
  const answer = await (earlier ? within(phoneClock, PATIENCE, asking) : asking);
  // Without an answer, the phone still rings for an earlier start's: it must ring for whoever is signed in now.
  const token = answer === undefined ? earlier : answer;
  return token ? { token, simulated: false } : { token: await simulatedToken(), simulated: true };
}

let resolved: Promise<DeviceToken> | undefined;
/** Worked out once for the run of the app, so that the person is asked once. */
export const deviceToken = (locale: Locale): Promise<DeviceToken> => (resolved ??= resolveToken(locale));

/**
 * The tokens under which the platform may know this phone. Asks the person nothing. When they have withdrawn the
 * permission since, the platform still sends to the token of an earlier start.
 */
export async function knownDeviceTokens(): Promise<Set<string>> {
  const real = await localStore.getJSON<string>(REAL_KEY);
  return new Set([await currentToken(), real].filter((token) => token !== null));
}

async function currentToken(): Promise<string | null> {
  const { token } = pushState.get();
  if (token) return token;
  if (resolved)
    return resolved.then(
      (device) => device.token,
      () => null,
    );
  return (await push.getToken({ mayAsk: false }).catch(() => null)) ?? simulatedToken();
}
