/**
 * Runs `work` while no other window of the app runs work under the same lock `name`. Browsers offer locks only over https (and on
 * localhost): otherwise, `work` runs without one.
 */
export function withLock<Outcome>(name: string, work: () => Promise<Outcome>): Promise<Outcome> {
  const locks = navigator.locks as LockManager | undefined
  return locks ? (locks.request(name, work) as Promise<Outcome>) : work()
}
