/**
 * Resolves after the given time, never rejects, and can't be cancelled.
 */
export const pause = (milliseconds: number) => new Promise<void>((resolve) => void setTimeout(resolve, milliseconds))
