import { isDevice } from "expo-device";
import {
  AndroidImportance,
  addNotificationReceivedListener,
  addNotificationResponseReceivedListener,
  clearLastNotificationResponse,
  getExpoPushTokenAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  type Notification,
  requestPermissionsAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from "expo-notifications";
import { config } from "@/core/config";

export type PushData = Record<string, unknown>;
export type PushNotice = { id: string; data: PushData };
export type PushChannel = { id: string; name: string; description: string; isUrgent: boolean; color: string };
export type PushListeners = {
  isShown(data: PushData): boolean; // while the app is open
  onReceived(notice: PushNotice): void;
  onTapped(notice: PushNotice): void;
};

/** Notifications that replace each other share their identifier: the date tells them apart. */
const noticeOf = ({ date, request }: Notification): PushNotice => ({
  id: `${request.identifier} ${date}`,
  data: request.content.data ?? {},
});

/** Asks whatever `canAskAgain` says: it is false too for whoever tapped beside the question. After a final no, none shows. */
const isAllowed = async (mayAsk: boolean): Promise<boolean> =>
  (await getPermissionsAsync()).granted || (mayAsk && (await requestPermissionsAsync()).granted);

/** The phone's notifications. */
export const push = {
  /** What the platform sends to, to reach this phone. Null without a push service, or if the person doesn't want it. */
  async getToken({ mayAsk }: { mayAsk: boolean }): Promise<string | null> {
    const projectId = config.pushProjectId;
    if (!projectId || !isDevice || !(await isAllowed(mayAsk))) return null;
    return (await getExpoPushTokenAsync({ projectId })).data;
  },

  /** The groups in which the phone's settings show them. */
  async setChannels(channels: PushChannel[]): Promise<void> {
    for (const { id, name, description, isUrgent, color } of channels)
      await setNotificationChannelAsync(id, {
        name,
        description,
        importance: isUrgent ? AndroidImportance.HIGH : AndroidImportance.DEFAULT,
        lightColor: color,
      });
  },

  follow({ isShown, onReceived, onTapped }: PushListeners): () => void {
    setNotificationHandler({
      async handleNotification({ request }) {
        const shown = isShown(request.content.data ?? {});
        return { shouldShowBanner: shown, shouldShowList: shown, shouldPlaySound: false, shouldSetBadge: false };
      },
    });
    const received = addNotificationReceivedListener((notification) => onReceived(noticeOf(notification)));
    const tapped = addNotificationResponseReceivedListener(({ notification }) => onTapped(noticeOf(notification)));
    return () => {
      setNotificationHandler(null);
      received.remove();
      tapped.remove();
    };
  },

  /** The tap that opened the app, told once. */
  async launchTap(): Promise<PushNotice | null> {
    const response = getLastNotificationResponse();
    if (!response) return null;
    clearLastNotificationResponse();
    return noticeOf(response.notification);
  },
};
