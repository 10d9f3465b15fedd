import { shallowReactive } from 'vue'
import { usePage, type Page } from '@/phone/pages'
import { modal } from '@/phone/screen'
import type { UserProfile } from '@/store/account'
import { useUserStore } from '@/store/user'

/* Dialogs that ask the parent to set a pay password or to verify their real name, and then open the page for it. */

export const PAY_PASSWORD_PAGE_PATH = '/pkg-extra/settings/pay-password'
export const REALNAME_PAGE_PATH = '/pkg-extra/settings/realname-authentication'

export const hasPayPassword = ({ isPayPassword }: Partial<UserProfile>) => Number(isPayPassword) === 1
export const isRealNameVerified = ({ verification }: Partial<UserProfile>) => Number(verification) === 1

function usePromptTo(path: string) {
  const page = usePage()
  const prompt = shallowReactive({
    show: false,
    onCancel: () => void (prompt.show = false),
    onConfirm() {
      prompt.show = false
      void page.open(path)
    },
  })
  return prompt
}

/** Returns the props of `<PayPasswordSetupDialog v-bind="prompt" />`. `prompt.show = true` opens it. */
export const usePayPasswordPrompt = () => usePromptTo(PAY_PASSWORD_PAGE_PATH)

/** Returns the props of `<RealnameAuthDialog v-bind="prompt" />`. `prompt.show = true` opens it. */
export const useRealnamePrompt = () => usePromptTo(REALNAME_PAGE_PATH)

/** Asks the parent to set a pay password, in a plain dialog: the text of `PayPasswordSetupDialog` is about withdrawals. */
export async function promptSetPayPassword(page: Page<object>) {
  // Without a profile, for example after an expired login, it is unknown whether the parent has a pay password.
  if (!useUserStore().userInfo.id) return
  const answer = await modal({ title: '提示', content: '您还未设置支付密码，请先前往设置' })
  if (answer === 'confirm') await page.open(PAY_PASSWORD_PAGE_PATH)
}
