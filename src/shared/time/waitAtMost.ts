/** Waits until `work` has ended, but no longer than that; it goes on all the same. */
export async function waitAtMost(milliseconds: number, work?: Promise<unknown>) {
  let timer: ReturnType<typeof setTimeout>
  const enough = new Promise((resolve) => (timer = setTimeout(resolve, milliseconds)))
  await Promise.race([work, enough]).finally(() => clearTimeout(timer))
}
