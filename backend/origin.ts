/** A browser names the site whose page sends a request; other clients name none. */
export const isFromOwnOrigin = (origin: string | undefined, host: string | undefined) =>
  origin === undefined || (URL.canParse(origin) && new URL(origin).host === host)
