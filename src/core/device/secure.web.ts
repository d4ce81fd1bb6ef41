// A browser has no protected store; this build serves tests and trials.
export const secureStorage = {
  get: async (key: string): Promise<string | null> => localStorage.getItem(key),
  set: async (key: string, text: string): Promise<void> => localStorage.setItem(key, text),
  remove: async (key: string): Promise<void> => localStorage.removeItem(key),
};
