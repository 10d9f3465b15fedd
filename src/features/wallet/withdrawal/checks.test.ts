/*
 * Covers what is read from the user's profile as the bound card, and the order in which a
 * withdrawal's faults are reported.
 */
import { expect, test } from 'vitest'
import { boundCardOf, objectionToAccount, objectionToCard } from './checks'

const USER = { verificationName: '林晓', bankCard: '6222 0200', bankName: ' 工商银行 ', bankCode: 'ICBC' }
const ACCOUNT = { withdrawType: 1, realName: '林晓', accountNo: 'linxiao', bankName: '', qrcodeImg: 'code.png' }

// An empty `bankCard` counts as present, because `??` skips just null and undefined. The
// alternative number "6217" is therefore not used in the last case.
test('reads the bound card without spaces, and its alternative fields only if the usual ones are missing', () => {
  expect(boundCardOf(USER)).toMatchObject({ accountNo: '62220200', bankName: '工商银行', branchBankCode: 'ICBC' })
  const otherNames = { bankCardNo: '6217', branchBankCode: 'CCB' }
  expect(boundCardOf(otherNames)).toMatchObject({ accountNo: '6217', branchBankCode: 'CCB' })
  expect(boundCardOf({ ...otherNames, bankCard: '' }).accountNo).toBe('')
})

// A limit of 0 switches the upper check off, so 9999.999 passes. A missing card field is reported
// before the amount is looked at.
test.each([
  [{ bankCode: '' }, '', 50, '请先在实名认证中绑定银行卡'],
  [{}, '', 50, '请输入提现余额'],
  [{}, '0', 50, '请输入正确的提现余额'],
  [{}, '5元', 50, '请输入正确的提现余额'],
  [{}, '50.01', 50, '超出可提现余额'],
  [{}, '50', 50, undefined],
  [{}, '9999.999', 0, undefined],
])('the objection to a card with %j, an amount of %o and a limit of %d is %s', (change, typed, limit, objection) => {
  expect(objectionToCard(boundCardOf({ ...USER, ...change }), { typed, limit })).toBe(objection)
})

// The amount is judged before the picture: 51 with no `qrcodeImg` gives the objection to the
// amount.
test.each([
  [{ accountNo: '', qrcodeImg: '' }, '5', '请完整填写信息'],
  [{}, '', '请完整填写信息'],
  [{ qrcodeImg: '' }, '51', '超出可提现余额'],
  [{ qrcodeImg: '' }, '5', '请上传收款码'],
  [{}, '5', undefined],
])('the objection to an account with %j, an amount of %o and a limit of 50 is %s', (change, typed, objection) => {
  expect(objectionToAccount({ ...ACCOUNT, ...change }, { typed, limit: 50 })).toBe(objection)
})
