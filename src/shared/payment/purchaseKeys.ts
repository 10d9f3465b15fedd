const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

/**
 * A try that seemed to fail may have been charged, with only its reply lost. So every try of one purchase bears the
 * same key, whatever pay password was typed, until `send` resolves; then the same purchase is a new one.
 */
export function usePurchaseKeys() {
  const keys = new Map<string, string>()

  return async function withKey<Purchase extends object, Answer>(
    purchase: Purchase,
    send: (purchase: Purchase, key: string) => Promise<Answer>,
  ) {
    const name = JSON.stringify({ ...purchase, payPassword: undefined })
    const key = keys.get(name) ?? newKey()
    keys.set(name, key)
    const answer = await send(purchase, key)
    keys.delete(name)
    return answer
  }
}
