/** Shown in place of the name if an account has none. */
export const NAMELESS = '用户'

/** Returns the name to show. It is empty while the record has not loaded, and `name` is undefined. */
export const displayNameOf = (name: string | null | undefined) => (name === undefined ? '' : name || NAMELESS)
