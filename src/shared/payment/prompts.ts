import { shallowReactive } from 'vue'
import { usePage, type Page } from '@/phone/pages'
import { modal } from '@/phone/screen'
import type { UserProfile } from '@/store/account'
import { useUserStore } from '@/store/user'

/* What an account needs before money moves, and the ways there. */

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

/** For `<PayPasswordSetupDialog v-bind="prompt" />`; `prompt.show = true` opens it. */
export const usePayPasswordPrompt = () => usePromptTo(PAY_PASSWORD_PAGE_PATH)

/** The same for `<RealnameAuthDialog>`. */
export const useRealnamePrompt = () => usePromptTo(REALNAME_PAGE_PATH)

/** The phone's plain dialog, for pages where no withdrawal is in sight. */
export async function promptSetPayPassword(page: Page<object>) {
  // The login has just ended, and with it what was known of the password.
  if (!useUserStore().userInfo.id) return
  const answer = await modal({ title: '提示', content: '您还未设置支付密码，请先前往设置' })
  if (answer === 'confirm') await page.open(PAY_PASSWORD_PAGE_PATH)
}
