/** Stands where an account has no name yet. */
export const NAMELESS = '用户'

/** The name that a record gives; nothing while there is no record. */
export const displayNameOf = (name: string | null | undefined) => (name === undefined ? '' : name || NAMELESS)
