/** What a failed request says of itself, else the page's own words. */
export function failureText(failure: unknown, fallback: string) {
  const message = (failure as { message?: unknown } | null | undefined)?.message
  return (typeof message === 'string' && message) || fallback
}
