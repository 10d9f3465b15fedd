import { getStored, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'

/*
 * What the phone stores for the signed-in parent and their children: the textbook, half-filled forms, the last result. It is
 * removed when the parent signs out. Settings of the phone, such as the accent, are stored by `store` and stay.
 */

/**
 * An additional stored key marks data as the parent's: "PARENT booklist" marks "booklist". At the sign-out, these marks say what to
 * remove. A list in memory would not do, as the data may have been stored before the app was started.
 */
const MARK = 'PARENT '

/** These keys are the parent's even without a mark: an earlier version of the app may have stored them. */
const UNMARKED_KEYS = [
  ...['booklist', 'wordrecall', 'findStudyToDay', 'currentlevel', 'isnext', 'TEAM_MEMBER_LIST', 'COURSE_GOODS_DETAIL', 'SHOP_GOODS_DETAIL'],
  ...['COURSE_SELECTED_STUDENT', 'MY_COURSE_SELECTED_STUDENT', 'TEMP_INVITER_ID', 'INVITER_BIND_ATTEMPTED_KEYS'],
  ...['PENDING_EXPERIENCE_ORDER_SUBMIT', 'UNFILLED_EXPERIENCE_ORDER_IDS', 'EXPERIENCE_ORDER_SUBMITTED_IDS', 'COURSE_PAY_ORDER_ID'],
  ...['PENDING_COURSE_GOODS_ID', 'PAY_PWD_CODE_COUNTDOWN_END', 'realname_selected_bank', 'realname_auth_form_draft_v2'],
]
/** The keys of half-filled forms, each with the id of its order. */
const DRAFT_PREFIX = 'EXPERIENCE_ORDER_FORM_DRAFT_'

const parentKeys = () =>
  storedKeys().flatMap((key) => {
    if (key.startsWith(MARK)) return key.slice(MARK.length)
    return UNMARKED_KEYS.includes(key) || key.startsWith(DRAFT_PREFIX) ? key : []
  })

/** Stores a value that belongs to the signed-in parent, until they sign out. */
export function storeForParent(key: string, value: unknown) {
  if (value !== undefined) store(MARK + key, true)
  store(key, value)
}

export function removeParentData() {
  for (const key of parentKeys()) {
    removeStored(key)
    removeStored(MARK + key)
  }
}

/** When a login expires, the parent's data is moved to this key until they sign in again. See `http/login.ts`. */
const SET_ASIDE_KEY = 'LEFT_BY_EXPIRED_LOGIN'

function readSetAside(parentId: number) {
  const setAside = readStoredRecord<{ parent: number; values: Record<string, unknown> }>(SET_ASIDE_KEY)
  return setAside?.parent === parentId ? setAside.values : {}
}

/** Copies the parent's data to `SET_ASIDE_KEY`, before it is removed. */
export function setParentDataAside(parentId?: number) {
  if (!parentId) return
  // Another window may have done the same just before, and have deleted the originals. Then keep its copy.
  const values = readSetAside(parentId)
  for (const key of parentKeys()) values[key] = getStored(key) ?? values[key]
  store(SET_ASIDE_KEY, { parent: parentId, values })
}

/** Restores the data that was set aside if it belongs to the parent who has signed in. Deletes it otherwise. */
export function restoreParentData(parentId?: number) {
  if (!parentId) return
  const values = readSetAside(parentId)
  removeStored(SET_ASIDE_KEY)
  for (const [key, value] of Object.entries(values)) if (getStored(key) === undefined) storeForParent(key, value)
}
