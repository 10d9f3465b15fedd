/**
 * Returns the whole seconds since `time`, a value of `Date.now()`. They also count while the phone sleeps, when `performance.now()` may stand
 * still. If the user has set the clock back meanwhile, returns 0.
 */
export const secondsSince = (time: number) => Math.max(0, Math.floor((Date.now() - time) / 1000))
