import type { LicenceType } from '@/api/realName'

/* The types of identity documents, and the checks of their numbers. */

interface Licence {
  label: string
  /** Captions of the two photos. Without `back`, one photo is enough. */
  front: string
  back?: string
  hint: string
  placeholder: string
  maxLength: number
}

/** The types of documents, in the order in which the parent sees them. */
export const LICENCE_OPTIONS: Record<LicenceType, Licence> = {
  ID_CARD: {
    label: '身份证',
    front: '身份证人像面',
    back: '国徽面照片',
    hint: '如为身份证，请上传国徽面照片',
    placeholder: '请输入18位身份证号码',
    maxLength: 18,
  },
  HM_VISITORPASS: {
    label: '港澳台通行证',
    front: '通行证人像面',
    back: '人像面反面照片',
    hint: '如为港澳台通行证，请上传人像面反面照片',
    placeholder: '请输入港澳台通行证号码',
    maxLength: 20,
  },
  PASSPORT: { label: '护照', front: '护照人像面', hint: '如为护照，再次上传人像面照片即可', placeholder: '请输入护照号码', maxLength: 17 },
}

export const LICENCE_TYPES = Object.keys(LICENCE_OPTIONS) as LicenceType[]
export const licenceTypeOf = (code: unknown) => LICENCE_TYPES.find((type) => type === String(code).trim()) ?? 'ID_CARD'

const ID_CARD_MIN_BIRTH_YEAR = 1950
const ADULT_AGE = 18
const ID_CARD_PATTERN = /^\d{17}[\dX]$/

const normalise = (number = '') => number.trim().toUpperCase()
const normaliseWithoutSpaces = (number: string) => normalise(number).replace(/\s/g, '')
const partsOf = (date: string) => [Number(date.slice(0, 4)), Number(date.slice(4, 6)), Number(date.slice(6))] as const

/** `date` is YYYYMMDD. */
function isValidCalendarDate(date: string, minYear = 1900, maxYear = new Date().getFullYear()) {
  const [year, month, day] = partsOf(date)
  const daysInMonth = new Date(year, month, 0).getDate()
  return /^\d{8}$/.test(date) && year >= minYear && year <= maxYear && month >= 1 && month <= 12 && day >= 1 && day <= daysInMonth
}

export function isValidIdCardBirthDate(date: string, today = new Date()) {
  const [year, month, day] = partsOf(date)
  // On 29 February, this is 1 March: the year 18 years ago was no leap year.
  const latestBirthDate = new Date(today.getFullYear() - ADULT_AGE, today.getMonth(), today.getDate())
  return isValidCalendarDate(date, ID_CARD_MIN_BIRTH_YEAR, today.getFullYear()) && new Date(year, month - 1, day) <= latestBirthDate
}

/** Checks the format and the date of birth. The region and the check digit are left to the person who reviews the application. */
const validateChineseIdCard = (number: string) =>
  ID_CARD_PATTERN.test(normalise(number)) && isValidIdCardBirthDate(normalise(number).slice(6, 14))

const validateHmVisitorPass = (number: string) =>
  /^([HM][A-Z\d]{8,10}|\d{9,11})$/.test(normaliseWithoutSpaces(number)) || validateChineseIdCard(normaliseWithoutSpaces(number))

const validatePassport = (number: string) => /^[A-Z\d]{5,17}$/.test(normaliseWithoutSpaces(number))

export function validateLicenceNo(type: string, number: string) {
  if (type === 'HM_VISITORPASS') return validateHmVisitorPass(number)
  return type === 'PASSPORT' ? validatePassport(number) : validateChineseIdCard(number)
}

/** Returns the message for a number that is invalid according to `validateLicenceNo`. */
export function getLicenceNoErrorMessage(type: string, number?: string) {
  if (type === 'HM_VISITORPASS') return '请输入正确的港澳台通行证号码'
  if (type === 'PASSPORT') return '请输入正确的护照号码'
  if (type !== 'ID_CARD') return '请输入正确的证件号码'
  return ID_CARD_PATTERN.test(normalise(number))
    ? '身份证号码中的出生日期无效，或未满18周岁'
    : '请输入正确的18位身份证号码（1950年至今且已满18周岁）'
}

/**
 * Returns the typed number in capitals and without spaces, cut off at the maximum length. From the number of an identity card, removes all
 * but digits and X.
 */
export function cleanLicenceNo(type: LicenceType, typed: string) {
  const number = normaliseWithoutSpaces(typed)
  const cleaned = type === 'ID_CARD' ? number.replace(/[^\dX]/g, '') : number
  return cleaned.slice(0, LICENCE_OPTIONS[type].maxLength)
}

export function maskIdCard(number: string) {
  const whole = number.trim()
  return whole.length <= 8 ? whole : `${whole.slice(0, 4)}********${whole.slice(-4)}`
}
