import { NotificationFeedbackType, notificationAsync, selectionAsync } from "expo-haptics";

const ignore = () => undefined; // some phones can't

/** Something was added: felt without looking. */
export const tick = (): void => void selectionAsync().catch(ignore);
/** Something is done. */
export const success = (): void => void notificationAsync(NotificationFeedbackType.Success).catch(ignore);
