export const digitsOnlyBankCard = (card: string) => card.replace(/\D/g, '')

/** Formats a card number in groups of four digits: "6217 0000". Cuts it off after 19 digits. */
export const formatBankCardDisplay = (card: string) =>
  digitsOnlyBankCard(card)
    .slice(0, 19)
    .replace(/\d{4}(?=\d)/g, '$& ')

/** Whether the number has 16 to 19 digits and passes the Luhn check. */
export function isValidBankCardNo(card: string) {
  const digits = [...digitsOnlyBankCard(card)].reverse().map(Number)
  const sum = digits.map((digit, index) => (index % 2 ? digit * 2 : digit)).reduce((all, one) => all + (one > 9 ? one - 9 : one), 0)
  return digits.length >= 16 && digits.length <= 19 && sum % 10 === 0
}

export function maskBankCard(card: string) {
  const digits = digitsOnlyBankCard(card)
  return digits.length <= 8 ? digits : `${digits.slice(0, 4)} **** **** ${digits.slice(-4)}`
}
