import { getStored, PHONE_PREFIX, store } from './storage'

/* Remembers whether the user has accepted the present version of the privacy policy. */

const VERSION = '1'
const ACCEPTED = `${PHONE_PREFIX}privacy`

export const isPrivacyAccepted = () => getStored(ACCEPTED) === VERSION
export const acceptPrivacy = () => void store(ACCEPTED, VERSION)
