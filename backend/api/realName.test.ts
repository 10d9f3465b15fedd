/*
 * Takes real name applications and bank card changes through submission, review and result. A
 * review ends once REVIEW_MS has passed on the mocked clock, so the tests post a request, advance
 * the time and then read the outcome from the application and the profile. The demo form is valid,
 * and the tests replace single fields of it to provoke a refusal.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { UserProfile } from '@/api/parent'
import type { RealNameApplication } from '@/api/realName'
import { REVIEW_MS } from '../rules/real-name/applications'
import { demoApplication } from '../rules/real-name/demo'
import { newClient } from '../testing'

/**
 * Both numbers are accepted on submission; the review then approves this one and refuses the
 * other.
 */
const GOOD_CARD = '6217000000008884'
const BAD_CARD = '6222020000070000'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

function applicant() {
  const { parent, get, post } = newClient()
  const form = demoApplication(parent.phone)
  const holder = { bankAccountName: form.name, licenceNo: form.idCard }
  return {
    form,
    apply: (changed: object = {}) => post('/parent/applyRealName', { ...form, ...changed }),
    changeCard: (changed: object) => post('/parent/yeePay/modifyInfo', { ...holder, bankCode: 'CCB', ...changed }),
    application: async () => (await post<RealNameApplication | null>('/parent/getApplyRealName')).data,
    profile: async () => (await get<UserProfile>('/parent/getUserInfo')).data,
  }
}
const waitForReview = () => vi.advanceTimersByTime(REVIEW_MS)

test('an application is reviewed after some seconds; after a refusal the parent can apply again', async () => {
  const { form, apply, application, profile } = applicant()
  await apply({ bankCardNo: BAD_CARD })
  expect(await application()).toMatchObject({ status: 0, areaName: '西湖区' })
  expect((await apply()).msg).toContain('审核中')
  waitForReview()
  expect(await application()).toMatchObject({ status: 2, remark: expect.stringContaining('银行卡') })
  expect((await profile()).verification).toBeUndefined()

  await apply()
  waitForReview()
  expect(await profile()).toMatchObject({ verification: 1, verificationName: form.name, bankCard: form.bankCardNo })
  expect((await apply({ name: '别人' })).msg).toBe('您已完成实名认证')
})

// Each case spoils one field. Every object inherits toString, so a plain lookup in a table of
// licence types would find it; 110101 is a district of Beijing and does not fit the city of the
// form.
test.each([{ name: ' ' }, { idCard: '1' }, { legalLicenceType: 'toString' }, { backImage: 7 }, { district: '110101' }, { bankCode: 'X' }])(
  'an application with %j is refused',
  async (fault) => {
    const { apply, application } = applicant()
    expect((await apply(fault)).code).toBe(500)
    // The refusal comes at once, and nothing is stored that a review could pick up.
    expect(await application()).toBeNull()
  },
)

test('the old bank card stays in use until the new one is approved', async () => {
  const { form, apply, changeCard, application, profile } = applicant()
  expect((await changeCard({ bankCardNo: GOOD_CARD })).msg).toBe('请先完成实名认证')
  await apply()
  waitForReview()
  expect((await changeCard({ bankCardNo: GOOD_CARD, bankAccountName: '别人' })).msg).toContain('持卡人')

  await changeCard({ bankCardNo: BAD_CARD })
  waitForReview()
  // The identity stays approved with status 1, while updateInfoStatus 2 tells of the refused card;
  // the application still shows the old number.
  expect(await application()).toMatchObject({ status: 1, updateInfoStatus: 2, bankCardNo: form.bankCardNo })

  await changeCard({ bankCardNo: GOOD_CARD })
  // This request must not replace the waiting one, or the review below would decide on the bad
  // card.
  expect((await changeCard({ bankCardNo: BAD_CARD })).msg).toContain('审核中')
  expect((await profile()).bankCard).toBe(form.bankCardNo)
  waitForReview()
  expect(await profile()).toMatchObject({ bankCard: GOOD_CARD, bankName: '中国建设银行' })
})
