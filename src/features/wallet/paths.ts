/* The wallet's pages, and the ways to them. */

const ROOM = '/pkg-extra/wallet'

export const WALLET_PAGE = `${ROOM}/index`
export const RECHARGE_RECORD_PAGE = `${ROOM}/recharge-record`
export const WITHDRAWAL_RECORD_PAGE = `${ROOM}/withdraw-record`
export const GIFT_PAGE = `${ROOM}/point-gift`
export const RECEIVE_PAGE = `${ROOM}/point-receive`

export const bankWithdrawalPath = (balance: number) => `${ROOM}/bank-withdraw?points=${balance}`

export const receivePath = (code: string) => `${RECEIVE_PAGE}?code=${encodeURIComponent(code)}`

export const giftMadePath = (amount: number, code: string) =>
  `${ROOM}/point-success?type=gift&amount=${amount}${code && `&code=${encodeURIComponent(code)}`}`
