/** Whom the pages are shown to. */
export const audience = {
  /** Nobody while a guest uses the app. */
  parent: undefined as unknown,
  /** Not while another app is in front of this one. */
  isAppInFront: true,
}

interface Shown {
  owner: unknown
  turnsGuestsAway: boolean
  isLoginPage: boolean
}

export function noteOwner(page?: Shown) {
  if (page && audience.parent && !page.isLoginPage) page.owner = audience.parent
}

/** Its parent is signed out, and back as soon as they have signed in. */
export const awaitsOwner = ({ owner }: Shown) => !!owner && !audience.parent

/** Going back passes over it. */
export const isClosedToGuest = ({ turnsGuestsAway }: Shown) => turnsGuestsAway && !audience.parent

/** Whether a page ends when `parent` signs in: it was an earlier parent's, or had nothing to show to a guest. */
export const closesAtSignIn = (parent: unknown, { owner, turnsGuestsAway }: Shown) => (owner ? owner !== parent : turnsGuestsAway)
