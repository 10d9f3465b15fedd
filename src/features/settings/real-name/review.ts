import type { RealNameApplication } from '@/api/realName'

/** The index of each verdict is its number in the server's records. */
const VERDICTS = ['pending', 'approved', 'rejected'] as const
type Verdict = (typeof VERDICTS)[number] | 'none'

export const verdictOf = (status: unknown): Verdict => ((status ?? '') === '' ? 'none' : (VERDICTS[Number(status)] ?? 'none'))

const OCR_FAILURE = '身份证人像面OCR认证失败'

/** Returns the reason for a rejection, as it is shown to the parent. */
function reasonOf(remark: string) {
  if (remark.includes(OCR_FAILURE)) return `${OCR_FAILURE}，请确认身份信息`
  return remark.trim() || '信息审核未通过'
}

/** Returns the verdicts on the application and on the latest change of the payout card. */
export const reviewOf = (record?: RealNameApplication | null) => ({
  application: verdictOf(record?.status),
  reason: reasonOf(record?.remark ?? ''),
  cardChange: verdictOf(record?.updateInfoStatus),
  cardRemark: record?.updateInfoRemark ?? '',
})
