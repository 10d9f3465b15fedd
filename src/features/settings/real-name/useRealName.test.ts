/*
 * Runs the whole form with its draft, photos and region, while the server, the photo picker and
 * the uploads are mocked. `beforeEach` prepares a signed-in parent without an application.
 * `openForm` opens the page and waits until it has loaded, and `show` then hides it or brings it
 * back, which triggers saving and resuming.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { getApplyRealName, type RealNameApplication } from '@/api/realName'
import { audience } from '@/phone/audience'
import type { Page } from '@/phone/pages'
import { choosePicture } from '@/phone/pictures'
import { upload, type Reply } from '@/phone/request'
import { screen } from '@/phone/screen'
import { getStored, store } from '@/phone/storage'
import { onShownPage } from '@/phone/testing'
import { useUserStore } from '@/store/user'
import { useRealName } from './useRealName'

// Without a factory, the functions of these modules return undefined until a test gives them an
// answer.
vi.mock('@/api/realName')
vi.mock('@/phone/pictures')
vi.mock('@/phone/request')

/**
 * Must equal the key in `draft.ts`, which isn't exported.
 */
const DRAFT = 'realname_auth_form_draft_v2'
const region = (regionCode: string, regionName: string, ...childList: object[]) => ({ regionCode, regionName, childList })

beforeEach(() => {
  // Must come before the regions are stored, as it would remove them, and it keeps drafts of one
  // test out of the next.
  localStorage.clear()
  store('sysRegion', [region('1', '浙江', region('11', '杭州', region('111', '西湖'))), region('2', '江苏')])
  // Must come before `useUserStore`, so that each test has its own user.
  setActivePinia(createPinia())
  useUserStore().setUserInfo({ id: 7, userId: 7, name: '', nickname: '', imagePath: '', phone: '13800000000' })
  vi.mocked(getApplyRealName).mockResolvedValue(null)
  vi.mocked(choosePicture).mockResolvedValue({ path: 'local', name: 'a.png', size: 1 })
})

async function openForm(record: RealNameApplication | null = null) {
  vi.mocked(getApplyRealName).mockResolvedValue(record)
  const { page, realName } = onShownPage(() => ({ realName: useRealName() }))
  // `pageLoading` stays true if loading fails, so this helper suits only tests in which the
  // application loads.
  await vi.waitUntil(() => !realName.pageLoading, { interval: 1 })
  return { page, realName, form: realName.form }
}

/** Brings the app to the front, or covers it with another app. */
function show(page: Page, isVisible: boolean) {
  audience.isAppInFront = isVisible
  page.refresh()
}

const uploaded = (path: string): Reply => ({ statusCode: 200, header: {}, data: JSON.stringify({ data: { path } }) })

test('the form is filled from the draft and opens on its first step; a page that closes before it has loaded keeps the draft', async () => {
  // The number 5 is no text and is skipped, and a province without city and district is left out.
  store(DRAFT, JSON.stringify({ step: 2, name: '李明', idCard: 5, legalLicenceType: ' PASSPORT', bankCardNo: '12345', province: '1' }))
  // This page ends while `pageLoading` is still true. If it saved its empty form, the second page
  // would find no name.
  onShownPage(useRealName).page.end()
  const { form } = await openForm()
  expect(form).toMatchObject({ step: 1, name: '李明', idCard: '', legalLicenceType: 'PASSPORT', bankCardNo: '1234 5', province: null })
})

// In the first two cases the server has refused, which counts as "no application", so the form
// opens. In the third there was no answer, and the parent may have applied already.
test.each([
  [{ isRefusal: true, code: 500, msg: '未申请' }, false],
  [{ statusCode: 500, data: { msg: '未申请' } }, false],
  [{ errMsg: 'request:fail' }, true],
])('if the application fails to load with %j, the form stays hidden: %s', async (failure, isHidden) => {
  vi.mocked(getApplyRealName).mockRejectedValue(failure)
  const { realName } = onShownPage(() => ({ realName: useRealName() }))
  await vi.waitUntil(() => realName.loadFailed || !realName.pageLoading, { interval: 1 })
  expect(realName.pageLoading).toBe(isHidden)
})

test('an old draft does not replace an application under review', async () => {
  store(DRAFT, JSON.stringify({ name: '草稿' }))
  // Status 0 is "pending", so neither the loading nor the return to the page reads the draft.
  const { page, form } = await openForm({ status: 0, name: '李明' })
  show(page, false)
  show(page, true)
  expect(form.name).toBe('李明')
})

test('no draft is stored after the parent has signed out', async () => {
  const { page, form } = await openForm()
  form.idCard = '110101'
  // The user's id now differs from the one the page noted when it opened, so `saveDraft` stops
  // when the page ends.
  useUserStore().clearUserInfo()
  page.end()
  expect(getStored(DRAFT)).toBeUndefined()
})

test('a photo whose upload ends while the page is hidden is kept', async () => {
  const { page, realName, form } = await openForm()
  vi.mocked(upload).mockResolvedValueOnce(uploaded('old'))
  await realName.photos.choose('front')
  // The page hides during the upload, when the form and the stored draft still have "old". Filling
  // the form from that draft on return would undo the new photo. The part after the bar is the
  // second path.
  vi.mocked(upload).mockImplementationOnce(async () => (show(page, false), uploaded('new|copy')))
  await realName.photos.choose('front')
  show(page, true)
  expect(form).toMatchObject({ positiveImage: 'new', ybPositiveImage: 'copy' })
})

test('the selected bank is used, even if the browser has not reported that the photo picker was closed', async () => {
  const { page, realName, form } = await openForm()
  // The picker's promise never settles, like in a browser that doesn't report the closing.
  vi.mocked(choosePicture).mockImplementationOnce(() => (show(page, false), new Promise(() => {})))
  void realName.photos.choose('front')
  // The first return only resets `isPickerOpen`. The second one reads the selected bank, which
  // would stay in the storage if the flag were still set.
  show(page, true)
  show(page, false)
  store('realname_selected_bank', { bankName: '中国银行' })
  show(page, true)
  expect(form.selectedBankName).toBe('中国银行')
})

test('the photo of a passport is used for both sides, or for none if an upload fails', async () => {
  const { realName, form } = await openForm()
  form.legalLicenceType = 'PASSPORT'
  vi.mocked(upload).mockResolvedValueOnce(uploaded('a')).mockResolvedValueOnce(uploaded('b'))
  await realName.photos.choose('front')
  expect(form).toMatchObject({ positiveImage: 'a', backImage: 'b' })
  // The second of the two uploads fails. Both sides were cleared before the first, so neither the
  // old photos nor "c" may remain.
  vi.mocked(upload).mockResolvedValueOnce(uploaded('c')).mockRejectedValueOnce({})
  await realName.photos.choose('front')
  expect(form).toMatchObject({ positiveImage: '', backImage: '' })
  expect(screen.toast?.text).toBe('图片上传失败')
})

// The record has its district in `area`. Code 119 isn't in the stored regions, so its name is
// missing and the picker gets no default position.
test.each([
  ['111', '浙江杭州西湖', [0, 0, 0]],
  ['119', '浙江杭州', []],
])('the names of a region are found by its codes, with district %s', async (area, text, indexs) => {
  const { realName, form } = await openForm({ status: 2, province: '1', city: '11', area })
  expect([form.regionText, realName.region.defaultIndexs]).toEqual([text, indexs])
})

test('another province removes the old city and district', async () => {
  const { realName, form } = await openForm({ status: 2, province: '1', city: '11', district: '111' })
  // Only a province is confirmed, as this one has no children. The codes of the old city and
  // district must not stay beside it.
  realName.region.confirm({ values: [{ label: '江苏', value: '2' }] })
  expect(form).toMatchObject({ province: '2', city: null, district: null, regionText: '江苏' })
})
