/** Resolves when `work` has ended, or after `milliseconds`. This doesn't cancel `work`. */
export async function waitAtMost(milliseconds: number, work?: Promise<unknown>) {
  let timer: ReturnType<typeof setTimeout>
  const timeout = new Promise((resolve) => (timer = setTimeout(resolve, milliseconds)))
  await Promise.race([work, timeout]).finally(() => clearTimeout(timer))
}
