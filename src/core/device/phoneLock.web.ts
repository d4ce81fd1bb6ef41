import type { PhoneAnswer, PromptTexts } from "./phoneLock";

// A browser has no lock of its own. For trials, this entry of its storage says what a phone would answer.
const ANSWER_KEY = "tembra.trial.phoneLock";

export const phoneLock = {
  isSet: async (): Promise<boolean> => !!localStorage.getItem(ANSWER_KEY),
  ask: async (_texts: PromptTexts): Promise<PhoneAnswer> =>
    (localStorage.getItem(ANSWER_KEY) as PhoneAnswer | null) ?? "unavailable",
};
