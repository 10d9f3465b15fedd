/* The addresses of the wallet's pages. */

export const WALLET_PAGE = '/pkg-extra/wallet/index'
export const RECHARGE_RECORD_PAGE = '/pkg-extra/wallet/recharge-record'
export const WITHDRAWAL_RECORD_PAGE = '/pkg-extra/wallet/withdraw-record'
export const GIFT_PAGE = '/pkg-extra/wallet/point-gift'
export const RECEIVE_PAGE = '/pkg-extra/wallet/point-receive'

export const bankWithdrawalPath = (balance: number) => `/pkg-extra/wallet/bank-withdraw?points=${balance}`

/**
 * Encoding keeps a "+" or "&" in the code from being read as part of the query's syntax.
 */
export const receivePath = (code: string) => `${RECEIVE_PAGE}?code=${encodeURIComponent(code)}`

/**
 * An empty `code` drops the whole parameter: an amount of 100 then ends the path with
 * "amount=100".
 */
export const giftMadePath = (amount: number, code: string) =>
  `/pkg-extra/wallet/point-success?type=gift&amount=${amount}${code && `&code=${encodeURIComponent(code)}`}`
