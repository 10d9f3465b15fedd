import { WEB_SITE_BASE } from '@/http/hosts'
import { quitApp } from '@/phone/app'
import { deviceInfo } from '@/phone/device'
import { acceptPrivacy, isPrivacyAccepted } from '@/phone/privacy'
import { ask } from '@/phone/screen'

const PROMPT = {
  title: '用户服务协议和隐私政策',
  message:
    '请你务必审慎阅读、充分理解“服务协议”和“隐私政策”的内容。你可阅读' +
    `[《用户服务协议》](${WEB_SITE_BASE}/user.html)和[《隐私政策》](${WEB_SITE_BASE}/privacy.html)` +
    '了解详细信息。如果你同意，请点击“同意并继续”开始使用我们的产品和服务。',
  accept: '同意并继续',
  refuse: '不同意并退出App',
}

/**
 * Returns whether the app may start. On Android, the user must first accept the present version of the privacy policy. If they refuse,
 * the app closes.
 */
export async function askPrivacy() {
  if (deviceInfo().platform !== 'android' || isPrivacyAccepted()) return true
  const { default: PrivacyPrompt } = await import('@/phone/sheets/PrivacyPrompt.vue')
  const accepted = await ask<boolean>(PrivacyPrompt, PROMPT)
  if (accepted) acceptPrivacy()
  else await quitApp()
  return accepted
}
