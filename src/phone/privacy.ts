import { getStored, PHONE_PREFIX, store } from './storage'

/* The phone's own record of whether the user has accepted this version of the app's privacy policy. */

const VERSION = '1'
const ACCEPTED = `${PHONE_PREFIX}privacy`

export const isPrivacyAccepted = () => getStored(ACCEPTED) === VERSION
export const acceptPrivacy = () => void store(ACCEPTED, VERSION)
