/** Who is signed in, and whether the user sees the app. */
export const audience = {
  /** The signed-in parent. Undefined for a guest. */
  parent: undefined as unknown,
  /** False while another app covers this one. */
  isAppInFront: true,
}

interface Shown {
  owner: unknown
  turnsGuestsAway: boolean
  isLoginPage: boolean
}

/** Remembers the signed-in parent as the one who has seen the page. */
export function noteOwner(page?: Shown) {
  if (page && audience.parent && !page.isLoginPage) page.owner = audience.parent
}

/** Whether the parent who has seen the page is signed out. The page shows again when they sign in. */
export const awaitsOwner = ({ owner }: Shown) => !!owner && !audience.parent

/** Whether going back must skip the page, as it would only send the guest to the login again. */
export const isClosedToGuest = ({ turnsGuestsAway }: Shown) => turnsGuestsAway && !audience.parent

/** Whether the page closes when `parent` signs in: another parent has seen it, or it only sent a guest to the login. */
export const closesAtSignIn = (parent: unknown, { owner, turnsGuestsAway }: Shown) => (owner ? owner !== parent : turnsGuestsAway)
