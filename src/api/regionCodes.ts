import { isRecord, type Fields } from '@/http/fields'

/** The fields in which records carry the code of a region. */
export const REGION_CODES = new Set(['regionCode', 'oldRegionCode', 'province', 'city', 'area', 'district'])

function toText(record: Fields) {
  for (const [field, value] of Object.entries(record)) {
    if (isRecord(value)) toText(value)
    else if (typeof value === 'number' && REGION_CODES.has(field)) record[field] = String(value)
  }
}

/** Servers write the codes of regions as text or as numbers. What comes in goes through here, and has them as text at any depth. */
export function withTextCodes<Answer>(answer: Answer) {
  if (isRecord(answer)) toText(answer)
  return answer
}
