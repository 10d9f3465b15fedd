/*
 * Mounts the real dialog on a page made for the test, with the sign-in requests mocked. One button
 * is clicked twice: the first request is refused, the second succeeds.
 */
import { createApp, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { doSign, getSignStatus } from '@/api/parent'
import { Page, pageKey } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'
import SigninDialog from './SigninDialog.vue'

vi.mock('@/api/parent')

test('without a status, the dialog loads it; a sign-in that was refused can be tried again', async () => {
  vi.mocked(getSignStatus).mockResolvedValue({ signedToday: false, signedYesterday: true, effectiveDay: 2, continuous: 2, cumulative: 9 })
  // The dialog's elements are looked up in the document although the app is mounted on a detached
  // element, so this layer must exist before mounting.
  document.body.innerHTML = '<div id="phone-layer"></div>'
  const page = new Page(emptyPage('home'), {}, 'home')
  page.onTop.value = true
  const signin = vi.fn()
  createApp(SigninDialog, { onSignin: signin }).provide(pageKey, page).mount(document.createElement('div'))
  await vi.waitFor(() => expect(document.querySelectorAll('.lit')).toHaveLength(2))

  const button = document.querySelector<HTMLButtonElement>('.sign')!
  vi.spyOn(console, 'error').mockReturnValue()
  // Refuses one call only; the second click gets the mock's default answer, which counts as
  // success.
  vi.mocked(doSign).mockRejectedValueOnce({ code: 1 })
  button.click()
  await nextTick()
  // The button already changes before the refusal has been handled, and changes back afterwards.
  expect(button.textContent).toBe('今日已签到')
  await vi.waitFor(() => expect(button.textContent).toBe('立即签到'))
  expect(signin).not.toHaveBeenCalled()

  button.click()
  await vi.waitFor(() => expect(signin).toHaveBeenCalledOnce())
  expect(button.disabled).toBe(true)
})
