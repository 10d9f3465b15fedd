/** Whether this is a mobile number of mainland China. Spaces at the ends don't matter. */
export const isValidPhone = (phone: unknown) => /^1[3-9]\d{9}$/.test(String(phone ?? '').trim())

/** Returns the phone number of an account, or an empty string. The server fills in either `phone` or `mobile`. */
export const boundPhoneOf = ({ phone, mobile }: { phone?: string; mobile?: string }) => (phone || mobile || '').trim()

/** Returns "138****0000". Texts of less than 7 characters are returned unchanged. */
export const maskPhone = (phone = '') => (phone.length < 7 ? phone : `${phone.slice(0, 3)}****${phone.slice(-4)}`)
