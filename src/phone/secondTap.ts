const DOUBLE_TAP = 300

/**
 * Called as a layer appears over the page: of a double tap on what opened it, the second half falls
 * on the layer and must not close it again. The answer tells whether a tap comes late enough.
 */
export function sinceSecondTap() {
  const opened = Date.now()
  return () => Date.now() - opened > DOUBLE_TAP
}
