import type { PointsTransfer } from '../../src/api/points'
import type { Paged } from '../../src/api/records'
import type { Visitor, Visits } from '../visit'

const ALLOWED_PHONE = '13800000000'

/**
 * Replaces the parent's phone number in the app by one that may use all features of the wallet. Signing in with that number itself would
 * end the session of another test.
 */
async function pretendAllowedPhone({ app: { browser, phone } }: Visitor) {
  await browser.addInitScript(([own, allowed]) => localStorage.setItem('user', localStorage.getItem('user')!.replaceAll(own, allowed)), [
    phone,
    ALLOWED_PHONE,
  ] as const)
  await browser.route('**/parent/getUserInfo', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replaceAll(phone, ALLOWED_PHONE) })
  })
}

const findGiftCode = async ({ ask }: Visitor) => (await ask<Paged<PointsTransfer>>('/parent/points/getPointsTransfer')).list[0]!.code
const withBalance = () => ({ points: 568.8 })

export const visits: Visits = {
  'pkg-extra/wallet/index': pretendAllowedPhone,
  'pkg-extra/wallet/recharge-record': pretendAllowedPhone,
  'pkg-extra/wallet/bank-withdraw': withBalance,
  'pkg-extra/wallet/alipay-withdraw': withBalance,
  'pkg-extra/wallet/wechat-withdraw': withBalance,
  'pkg-extra/wallet/point-receive': async (visitor) => ({ code: await findGiftCode(visitor) }),
  'pkg-extra/wallet/point-success': async (visitor) => ({ type: 'gift', amount: 100, code: await findGiftCode(visitor) }),
}
