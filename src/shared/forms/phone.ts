/** A mainland mobile number, with or without blanks around it. */
export const isValidPhone = (phone: unknown) => /^1[3-9]\d{9}$/.test(String(phone ?? '').trim())

/** The number of an account; empty when it has none. */
export const boundPhoneOf = ({ phone, mobile }: { phone?: string; mobile?: string }) => (phone || mobile || '').trim()

/** "138****0000". What is too short to hide anything stays whole. */
export const maskPhone = (phone = '') => (phone.length < 7 ? phone : `${phone.slice(0, 3)}****${phone.slice(-4)}`)
