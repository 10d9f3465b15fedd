import { isRecord, type Fields } from '@/http/fields'

/** Fields that contain the code of a region. */
export const REGION_CODES = new Set(['regionCode', 'oldRegionCode', 'province', 'city', 'area', 'district'])

function toText(record: Fields) {
  for (const [field, value] of Object.entries(record)) {
    if (isRecord(value)) toText(value)
    else if (typeof value === 'number' && REGION_CODES.has(field)) record[field] = String(value)
  }
}

/** Converts the region codes in an answer to text, at any depth. The server sends some of them as numbers. */
export function withTextCodes<Answer>(answer: Answer) {
  if (isRecord(answer)) toText(answer)
  return answer
}
