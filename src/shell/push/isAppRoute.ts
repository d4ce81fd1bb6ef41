/** Does the text name a screen of the app? Others, such as "//elsewhere" or a whole web address, must open nothing. */
export const isAppRoute = (value: unknown): value is string =>
  typeof value === "string" && /^\/(?![/\\])[^\s:]*$/.test(value);
