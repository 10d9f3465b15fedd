/**
 * Runs `work` under the lock `name`: meanwhile, no other window of the app runs work under the same name. Over plain http,
 * browsers have no locks, and the work just runs.
 */
export function withLock<Outcome>(name: string, work: () => Promise<Outcome>): Promise<Outcome> {
  const locks = navigator.locks as LockManager | undefined
  return locks ? (locks.request(name, work) as Promise<Outcome>) : work()
}
