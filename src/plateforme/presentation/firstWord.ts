/** By which a person is greeted. */
export const firstWord = (name: string): string => name.trim().split(/\s+/)[0] ?? "";
