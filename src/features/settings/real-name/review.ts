import type { RealNameApplication } from '@/api/realName'

const VERDICTS = ['pending', 'approved', 'rejected'] as const
type Verdict = (typeof VERDICTS)[number] | 'none'

export const verdictOf = (status: unknown): Verdict => ((status ?? '') === '' ? 'none' : (VERDICTS[Number(status)] ?? 'none'))

const OCR_FAILURE = '身份证人像面OCR认证失败'

/** The reviewer's remark as a parent should read it. */
function reasonOf(remark: string) {
  if (remark.includes(OCR_FAILURE)) return `${OCR_FAILURE}，请确认身份信息`
  return remark.trim() || '信息审核未通过'
}

/** Where the application and the last change of its card stand. */
export const reviewOf = (record?: RealNameApplication | null) => ({
  application: verdictOf(record?.status),
  reason: reasonOf(record?.remark ?? ''),
  cardChange: verdictOf(record?.updateInfoStatus),
  cardRemark: record?.updateInfoRemark ?? '',
})
