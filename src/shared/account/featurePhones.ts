import { getCachedUserInfo } from '@/api/student'

/* Features that only the parents with certain phone numbers have. Settings of the build list these numbers. */

const digits = (value: unknown) => String(value ?? '').replace(/\D/g, '')
const settings = import.meta.env

const phonesIn = (setting = '') => new Set(setting.split(',').map(digits).filter(Boolean))

const RECHARGE_FEATURE_PHONES = phonesIn(settings.VITE_RECHARGE_PHONES)
const POINTS_LIST_LOAD_MORE_PHONES = phonesIn(settings.VITE_POINTS_LIST_PHONES)
const MY_COURSE_MOCK_PHONE = digits(settings.VITE_DEMO_PHONE)

type WithPhone = { phone?: unknown; mobile?: unknown }

const normalizeUserPhone = (user?: WithPhone | null) => digits(user?.phone) || digits(user?.mobile)

export const canUseRechargeFeature = (user?: WithPhone | null) => RECHARGE_FEATURE_PHONES.has(normalizeUserPhone(user))

/** Whether the parent can scroll on after the first page of the balance log. */
export const canLoadMorePointList = (user?: WithPhone | null) => POINTS_LIST_LOAD_MORE_PHONES.has(normalizeUserPhone(user))

/** Whether the my-course pages may show demo data to the signed-in parent. */
export const isMyCourseMockPhone = (phone = MY_COURSE_MOCK_PHONE) => !!phone && normalizeUserPhone(getCachedUserInfo()) === phone
