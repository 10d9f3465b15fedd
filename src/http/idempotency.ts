/** A server that honours idempotency keys sends this header, with the value "1", in each answer. */
export const ACCEPT_KEY_HEADER = 'accept-idempotency-key'

export const idempotency = {
  /**
   * Whether the server honours idempotency keys, by its last answer: if it gets the same key again, it executes nothing, but repeats its
   * first answer. Undefined before the first answer.
   */
  isSupported: undefined as boolean | undefined,
}
