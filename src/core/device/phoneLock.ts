import { authenticateAsync, cancelAuthenticate, getEnrolledLevelAsync, SecurityLevel } from "expo-local-authentication";

export type PromptTexts = { message: string; cancel: string; fallback: string };
export type PhoneAnswer = "success" | "cancel" | "lockout" | "unavailable" | "failed";

/** What the phone says when it let nobody in; anything else failed. */
const ANSWERS: Partial<Record<string, PhoneAnswer>> = {
  user_cancel: "cancel",
  system_cancel: "cancel",
  app_cancel: "cancel",
  lockout: "lockout",
  not_enrolled: "unavailable",
  not_available: "unavailable",
  passcode_not_set: "unavailable",
};

/** The phone's own lock: fingerprint, face, or its code. */
export const phoneLock = {
  isSet: async (): Promise<boolean> => (await getEnrolledLevelAsync()) !== SecurityLevel.NONE,
  /** A question that is still open ends: Android refuses a second one, and may have dropped the first. */
  async ask({ message, cancel, fallback }: PromptTexts): Promise<PhoneAnswer> {
    await cancelAuthenticate();
    const answer = await authenticateAsync({ promptMessage: message, cancelLabel: cancel, fallbackLabel: fallback });
    return answer.success ? "success" : (ANSWERS[answer.error] ?? "failed");
  },
};
