/**
 * Milliseconds, to tell how long something took. Nobody sets this clock, as people and networks do the phone's own; it may
 * stand still while the phone sleeps.
 */
export const steadyNow = (): number => performance.now();
